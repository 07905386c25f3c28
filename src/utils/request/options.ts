export interface RequestOptions {
  /** Path below the base address. */
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  /** Query of a GET, JSON body of the rest. */
  data?: object
  /** The flag `isSilent` among them suppresses the loading overlay. */
  headers?: Record<string, string | boolean>
  timeout?: number
  /** Without it, every method except GET shows the overlay. */
  showLoading?: boolean
  /** An expired session fails quietly, and never opens the login page. */
  silent401?: boolean
  /** The caller explains business and HTTP failures. */
  silentBizError?: boolean
  /** No message at all. */
  silentFail?: boolean
  /** Whether the page has meanwhile seen what came of it: that its answer got lost is no news then. */
  isSettled?: () => boolean
  /** A code of 0, which elsewhere means success, is a refusal here. */
  only200?: boolean
  /** 1 on the call that is sent again with a renewed session. */
  retryCount?: number
  /**
   * Whether it changes anything that pages show. Without a word all but GETs do. A mere report says no, and no page reads anew for it;
   * a GET that does something, such as dealing cards, says yes, and is never sent again by itself.
   */
  changes?: boolean
  /** For reports only. */
  params?: object
}

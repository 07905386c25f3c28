/** The one road from the app to the application server. */
export interface RequestOptions {
  url: string
  method?: 'GET' | 'POST' | 'PUT' | 'DELETE'
  data?: object
  headers?: Record<string, string | boolean>
  timeout?: number
  showLoading?: boolean
  silent401?: boolean
  silentBizError?: boolean
  silentFail?: boolean
}

export class RequestClient {
  // eslint-disable-next-line @typescript-eslint/no-unused-vars
  request<T = unknown>(_options: RequestOptions): Promise<T> {
    return Promise.reject(new Error('not connected'))
  }

  get<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'GET', data, silent401, silentBizError })
  }

  post<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'POST', data, silent401, silentBizError })
  }

  put<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'PUT', data, silent401, silentBizError })
  }

  delete<T = unknown>(url: string, data: object = {}, silent401 = false, silentBizError = false): Promise<T> {
    return this.request<T>({ url, method: 'DELETE', data, silent401, silentBizError })
  }
}

export const requestClient = new RequestClient()

import { isRefusal } from '@/utils/request'

/** A colleague may have been first: where the server refuses, what is shown is read again. Without an answer it stays. */
export const orReread = <T,>(answer: Promise<T>, reread: () => unknown): Promise<T> =>
  answer.catch((error: unknown) => {
    if (isRefusal(error)) reread()
    throw error
  })

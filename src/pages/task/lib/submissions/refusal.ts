import { reasonOr, type ApiRequestError } from '@/utils/request'

/** The server's reason when it refused: trying the same again would not help. Anything else is a matter of the line. */
export function refusalOr(words: string, failure: unknown): string {
  return (failure as ApiRequestError | null)?.bizCode ? reasonOr(failure, words) : words
}

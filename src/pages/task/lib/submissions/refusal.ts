/** The server's reason when it refused: trying the same again would not help. Anything else is a matter of the line. */
export function refusalOr(words: string, failure: unknown): string {
  const { bizCode, message } = (failure ?? {}) as { bizCode?: number; message?: string }
  return (bizCode && message) || words
}

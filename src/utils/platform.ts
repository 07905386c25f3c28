/** One way to call the platform and wait for its answer. */

type Platform = typeof uni
type OptionsOf<Name extends keyof Platform> = Platform[Name] extends (options: infer Options, ...rest: never[]) => unknown
  ? NonNullable<Options>
  : never
type AnswerOf<Options> = Options extends { success?: (result: infer Answer) => void } ? Answer : unknown

/** Operations whose options the framework's types leave out may be called by name too. */
type Name = keyof Platform | (string & {})
type Options<N> = N extends keyof Platform ? Omit<OptionsOf<N>, 'success' | 'fail' | 'complete'> : object
type Answer<N> = N extends keyof Platform ? AnswerOf<OptionsOf<N>> : unknown

/**
 * Platform operations answer with a promise only while nobody gives them a callback, and the app's own wrappers do.
 * Rejects with the platform's failure record, also when the platform lacks the operation.
 */
export function callPlatform<N extends Name>(name: N, options: Options<N> = {} as Options<N>): Promise<Answer<N>> {
  return new Promise((resolve, reject) => {
    const operation = (uni as unknown as Record<string, ((options: object) => unknown) | undefined>)[name]
    if (typeof operation !== 'function') return reject({ errMsg: `${name}:fail not supported` })
    const answer = operation.call(uni, { ...options, success: resolve, fail: reject })
    // A guarded navigation may end on the login page, which calls neither.
    if (answer instanceof Promise) answer.then(resolve, reject)
  })
}

/** What a failure says of itself, whether the platform or the code threw it: for logs and for telling failures apart. */
export function failureText(error: unknown): string {
  const { errMsg, message } = (error ?? {}) as { errMsg?: string; message?: string }
  return String(errMsg || message || (error ?? ''))
}

/** The platform names its own function where it fails, "uploadFile:fail timeout": words for a log. A member reads `words` instead. */
export const withoutPlatformWords = (text: string | undefined, words: string): string => (!text || /^\w+:fail/i.test(text) ? words : text)

/** The way to what only an Android app has. Its objects have no types here: each user names the part that it needs. */
export interface Activity {
  getPackageName: () => string
  startActivity: (intent: unknown) => void
}

/** The app's main window on Android; nothing anywhere else. */
export function androidActivity(): Activity | undefined {
  if (typeof plus === 'undefined' || plus.os?.name !== 'Android') return undefined
  return plus.android.runtimeMainActivity() as unknown as Activity
}

/** A class of the system, to be made with `new`. */
export const androidClass = <Instance,>(name: string) =>
  plus.android.importClass(name as never) as unknown as new (...values: unknown[]) => Instance

/** Calls a method of an object that a class was not imported for. */
export const callAndroid = <Result,>(target: object, method: string, ...values: unknown[]): Result =>
  (plus.android.invoke as (...values: unknown[]) => unknown)(target, method, ...values) as Result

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

const pictures = (version: number) => (version >= 33 ? ['READ_MEDIA_IMAGES', 'READ_MEDIA_VIDEO'] : ['READ_EXTERNAL_STORAGE'])
const place = ['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION']

/** What each version asks for; the first of them decides. */
export const ANDROID_PERMISSIONS = {
  location: () => place,
  /** Whoever allowed it roughly is asked for the rest. */
  exactPlace: () => [...place].reverse(),
  camera: () => ['CAMERA'],
  album: pictures,
  /** Newer ones let every app save pictures. Whoever may read them is not asked again. */
  saving: (version: number) => (version >= 33 ? [] : ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE']),
  /** Else pictures come without the place where they were taken. */
  photoPlaces: (version: number) => (version >= 29 ? ['ACCESS_MEDIA_LOCATION', ...pictures(version)] : pictures(version)),
  bluetooth: (version: number) => (version >= 31 ? ['BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT'] : place),
  notification: (version: number) => (version >= 33 ? ['POST_NOTIFICATIONS'] : []),
}
export type AndroidUse = keyof typeof ANDROID_PERMISSIONS

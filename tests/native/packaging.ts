/** What the packaging of the built app and the stores ask for. */
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { ANDROID_PERMISSIONS } from '../../src/utils/android'
import { BUILD } from './serve'

/** An iPhone ends an app that uses these and doesn't say what for. */
const REASONS: Record<string, string[]> = {
  Camera: ['NSCameraUsageDescription', 'NSPhotoLibraryUsageDescription', 'NSPhotoLibraryAddUsageDescription'],
  Geolocation: ['NSLocationWhenInUseUsageDescription'],
  Bluetooth: ['NSBluetoothAlwaysUsageDescription'],
}
/** What the app may ask for on any Android of these years. */
const ASKED = new Set([28, 29, 31, 33].flatMap((version) => Object.values(ANDROID_PERMISSIONS).flatMap((namesOf) => namesOf(version))))

interface Manifest {
  permissions: Record<string, object>
  screenOrientation?: string[]
  plus: {
    distribute: {
      google: { permissions: string[]; targetSdkVersion?: number }
      icons?: { android?: object; ios?: { iphone?: object } }
      apple?: { privacyDescription?: Record<string, string> }
    }
  }
}

export function findUnpacked(): string[] {
  const read = <T,>(name: string) => JSON.parse(readFileSync(join(BUILD, name), 'utf8')) as T
  const { permissions, screenOrientation = [], plus } = read<Manifest>('manifest.json')
  const { icons, apple, google } = plus.distribute
  const undeclared = [...ASKED].filter((name) => !google.permissions.some((line) => line.includes(`permission.${name}"`)))
  const files = [icons?.android, icons?.ios?.iphone].flatMap((sizes) => Object.values(sizes ?? { none: 'icons' }) as string[])
  const unsaid = Object.keys(permissions)
    .flatMap((part) => REASONS[part] ?? [])
    .filter((name) => !apple?.privacyDescription?.[name])
  return [
    ...(readFileSync(join(BUILD, 'app-service.js'), 'utf8').includes('invokePushCallback')
      ? []
      : ['no message reaches the app: the framework has left out its push code']),
    ...unsaid.map((name) => `an iPhone is not told why: ${name}`),
    ...undeclared.map((name) => `Android never asks for what is not declared: ${name}`),
    ...(Number(google.targetSdkVersion) >= 33 ? [] : ['Android 13 opens no album to an app that is made for older versions']),
    ...files.filter((file) => !/\.png$/.test(file) || !existsSync(join(BUILD, file))).map((file) => `an icon is missing: ${file}`),
    ...(String(screenOrientation) === 'portrait-primary' ? [] : ['the app turns with the phone, and its pages do not']),
    ...(existsSync(join(BUILD, 'androidPrivacy.json')) && read<{ prompt?: string }>('androidPrivacy.json').prompt === 'template'
      ? []
      : ['Android does not ask for consent before it starts the app']),
  ]
}

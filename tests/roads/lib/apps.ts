/** The apps that members have, built from the same pages: how each is made and found, and the phone that it runs on. */
import { buildWeb } from '../../../build/made.mjs'
import type { PhoneOptions } from '../../browser'
import { needMiniProgram } from '../../mini/app'
import { needNativeApp, serveApp } from '../../native/serve'
import type { Phone } from './phone'
import { MiniPhone } from './mini-phone'
import { NativePhone } from './native-phone'
import { WebPhone } from './web-phone'

export interface App {
  name: string
  /** Ends the command where it can't be had. */
  need: () => unknown
  Phone: new (...given: ConstructorParameters<typeof Phone>) => Phone
  screen?: PhoneOptions
  /** What hands the app to phones, where the server itself doesn't. */
  serve?: (api: string) => Promise<{ origin: string; stop: () => void }>
}

async function needWeb(): Promise<void> {
  const { ok, output } = await buildWeb()
  if (!ok) throw new Error(`${output}\nThe app could not be built: the reason stands above.`)
}

export const APPS = {
  web: { name: 'the web app', need: needWeb, Phone: WebPhone },
  mp: { name: 'the mini program', need: needMiniProgram, Phone: MiniPhone, screen: { height: 724, scale: 1 } },
  app: { name: 'the native app', need: needNativeApp, Phone: NativePhone, screen: { scale: 1 }, serve: serveApp },
} satisfies Record<string, App>
export type AppName = keyof typeof APPS

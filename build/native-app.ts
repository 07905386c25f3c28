/**
 * What the native app's packaging asks for beyond `manifest.json`: the keys of its providers, from the build's settings, icons in
 * all sizes, and the question with which Android begins. Without a key its provider is left out, and the app says that it has none.
 */
import shared from '@dcloudio/uni-cli-shared'
import sharp from 'sharp'
import type { Plugin } from 'vite'

const SIGN = 'build/artwork/mascots/app_icon.svg'
const ANDROID_ICONS = { hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 }
const IPHONE_ICONS = {
  'app@2x': 120,
  'app@3x': 180,
  'notification@2x': 40,
  'notification@3x': 60,
  'settings@2x': 58,
  'settings@3x': 87,
  'spotlight@2x': 80,
  'spotlight@3x': 120,
}
const STORE_ICON = 1024

const iconAt = (size: number) => `icons/${size}.png`
const filesOf = (icons: Record<string, number>) => Object.fromEntries(Object.entries(icons).map(([name, size]) => [name, iconAt(size)]))

/** Its pages draw on boxes, which `utils/view-canvas` fills: the framework's own canvas tells nothing of a second finger, and nothing of a first that moves. */
const CANVAS = /<canvas(?=\s(?:[^">]|"[^"]*")*?type="2d")/g

type Settings = Record<string, string | undefined>

function providersOf({
  VITE_AMAP_KEY_ANDROID: appkey_android,
  VITE_AMAP_KEY_IOS: appkey_ios,
  VITE_WECHAT_APP_ID: appid,
  VITE_UNIVERSAL_LINK: UniversalLinks,
}: Settings) {
  const __platform__ = ['ios', 'android']
  // Without its key it would answer in place of the phone's own, and refuse.
  const withMaps = [...(appkey_ios ? ['ios'] : []), ...(appkey_android ? ['android'] : [])]
  const amap = withMaps.length && { amap: { __platform__: withMaps, appkey_android, appkey_ios } }
  const weixin = appid && { weixin: { __platform__, appid, UniversalLinks } }
  return {
    geolocation: { system: { __platform__ }, ...amap },
    oauth: { apple: {}, ...weixin },
    ...(amap && { maps: amap }),
    ...(weixin && { payment: weixin, share: weixin }),
  }
}

/** Before it nothing of the phone may be read. The two texts open in the web app, on the same server. */
function privacyQuestion(site: string) {
  const link = (name: string, query = '') => `<a href="${site}/pages/user-extra/agreement${query}">《${name}》</a>`
  return {
    version: '1',
    prompt: 'template',
    title: '用户协议和隐私政策',
    message: `使用前请阅读并同意${link('用户协议')}和${link('隐私政策', '?type=privacy')}，里面写明我们会用到哪些信息、用来做什么。`,
    buttonAccept: '同意并继续',
    buttonRefuse: '暂不同意',
    second: { title: '确认提示', message: '不同意就不能使用这个应用。', buttonAccept: '同意并继续', buttonRefuse: '退出应用' },
  }
}

export function nativeApp(): Plugin {
  let settings: Settings = {}
  return {
    name: 'native-app',
    enforce: 'pre',
    apply: () => process.env.UNI_PLATFORM === 'app',
    configResolved({ env }) {
      settings = env
    },
    async transform(code, id) {
      if (id.endsWith('.vue') && code.includes('<canvas')) return { code: code.replace(CANVAS, '<view'), map: null }
      if (!id.endsWith('manifest-json-js')) return null
      const manifest = shared.parseJson(code, false, id) as {
        'app-plus': { distribute: Record<string, object>; modules: Record<string, object> }
      }
      const { distribute, modules } = manifest['app-plus']
      Object.assign(distribute, {
        sdkConfigs: { ...distribute.sdkConfigs, ...providersOf(settings) },
        icons: { android: filesOf(ANDROID_ICONS), ios: { appstore: iconAt(STORE_ICON), iphone: filesOf(IPHONE_ICONS) } },
      })
      const { VITE_UNIVERSAL_LINK: link, VITE_REWARDED_AD_UNIT: adUnit, VITE_API_BASE_URL: server = '' } = settings
      if (link)
        Object.assign(distribute.ios!, {
          capabilities: { entitlements: { 'com.apple.developer.associated-domains': [`applinks:${new URL(link).host}`] } },
        })
      if (adUnit) modules.Ad = {}

      const sizes = new Set([...Object.values(ANDROID_ICONS), ...Object.values(IPHONE_ICONS), STORE_ICON])
      for (const size of sizes) {
        // Phones round the corners themselves, and the store refuses icons that let something shine through.
        const source = await sharp(SIGN, { density: 384 }).resize(size, size).flatten({ background: '#F5A623' }).png().toBuffer()
        this.emitFile({ type: 'asset', fileName: iconAt(size), source })
      }
      const source = JSON.stringify(privacyQuestion(new URL(server).origin), null, 2)
      this.emitFile({ type: 'asset', fileName: 'androidPrivacy.json', source })
      return { code: JSON.stringify(manifest), map: null }
    },
  }
}

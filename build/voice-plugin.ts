import type { Plugin } from 'vite'

/** The host recognises speech by a plugin. A mini program that names one which its account lacks can't be published. */
export function voicePlugin(): Plugin {
  let setting = ''
  return {
    name: 'voice-plugin',
    configResolved({ env }) {
      setting = process.env.UNI_PLATFORM === 'mp-weixin' ? String(env.VITE_VOICE_PLUGIN ?? '') : ''
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const app = bundle['app.json']
        const [version, provider] = setting.split('@')
        if (!setting || app?.type !== 'asset') return
        if (!provider) this.error('VITE_VOICE_PLUGIN names version and provider of the plugin, as 1.2.3@wx0123456789abcdef.')
        app.source = JSON.stringify({ ...JSON.parse(String(app.source)), plugins: { WechatSI: { version, provider } } }, null, 2)
      },
    },
  }
}

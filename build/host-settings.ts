import type { Plugin } from 'vite'

/**
 * What the mini program's own account decides: its id, without which nothing can be uploaded, and the plugin by which the host
 * recognises speech. A mini program that names one which its account lacks can't be published.
 */
export function hostSettings(): Plugin {
  let settings: Record<string, string | undefined> = {}
  return {
    name: 'host-settings',
    configResolved({ env }) {
      if (process.env.UNI_PLATFORM === 'mp-weixin') settings = env
    },
    generateBundle: {
      order: 'post',
      handler(_options, bundle) {
        const add = (file: string, fields: object) => {
          const asset = bundle[file]
          if (asset?.type !== 'asset') return
          asset.source = JSON.stringify({ ...JSON.parse(String(asset.source)), ...fields }, null, 2)
        }
        const { VITE_MINIPROGRAM_APPID: appid, VITE_VOICE_PLUGIN: plugin } = settings
        if (appid) add('project.config.json', { appid })
        if (!plugin) return
        const [version, provider] = plugin.split('@')
        if (!provider) this.error('VITE_VOICE_PLUGIN names version and provider of the plugin, as 1.2.3@wx0123456789abcdef.')
        add('app.json', { plugins: { WechatSI: { version, provider } } })
      },
    },
  }
}

/** How the server wants the parts of a page to look, where its layout says so. */
import { usePersonalizationStore } from '@/stores/user/personalization'
import { getModuleStyle, type ModuleMap } from '@/utils/page-config'

export function useModuleLook(modules: () => ModuleMap | undefined) {
  const personal = usePersonalizationStore()
  const served = (code: string) => {
    const found = modules()
    return found ? getModuleStyle(found, code) : {}
  }

  return {
    /** The style of the element around a part. */
    lookOf(code: string): string {
      const { titleColor, cardBg, cardRadius } = served(code)
      // Served colours are made for light pages: on a dark one they would hide the words.
      const colours = personal.isDarkMode ? [] : [titleColor && `--sec-title:${titleColor}`, cardBg && `--theme-card:${cardBg}`]
      return [...colours, cardRadius !== undefined && `--radius-card:${cardRadius}rpx`].filter(Boolean).join(';')
    },
    /** The word that leads to all of it. */
    moreOf: (code: string): string => served(code).showMoreText ?? '',
  }
}

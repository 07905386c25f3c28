/** How far a game's own bars stay from the edges of the screen, for games that are made of ordinary page elements. */
import { onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, readonly, ref } from 'vue'
import { clamp } from '@/utils/clamp'
import { countIn, recordOf } from '@/utils/fields'

export interface GameViewport {
  windowWidth: number
  windowHeight: number
  safeArea: Partial<UniApp.SafeArea>
  topInset: number
  bottomInset: number
  /** Both insets as `--game-safe-top` and `--game-safe-bottom`, for the root element of the page. */
  style: string
}

function readWindow(): Record<string, unknown> {
  try {
    return recordOf(uni.getWindowInfo())
  } catch {
    return {}
  }
}

export function readGameViewport(): GameViewport {
  const info = readWindow()
  const size = (name: string, usual: number) => Math.max(0, countIn(info, name) || usual)
  const edge = (value: unknown, usual: number) => (Number.isFinite(Number(value ?? Number.NaN)) ? Number(value) : usual)

  const windowWidth = Math.max(1, size('windowWidth', 375))
  const windowHeight = Math.max(1, size('windowHeight', 320))
  const screenHeight = Math.max(windowHeight, size('screenHeight', windowHeight))
  const safeArea: Partial<UniApp.SafeArea> = recordOf(info.safeArea)

  const topInset = clamp(edge(safeArea.top, size('statusBarHeight', 0)) - (size('windowTop', 0) || size('screenTop', 0)), 0, windowHeight)
  // In a browser the safe area lies in the window, not on the screen; there the platform gives the distance itself.
  const fromScreen = screenHeight - edge(safeArea.bottom, screenHeight)
  const bottomInset = clamp(edge(recordOf(info.safeAreaInsets).bottom, fromScreen), 0, windowHeight)

  return {
    windowWidth,
    windowHeight,
    safeArea,
    topInset,
    bottomInset,
    style: `--game-safe-top:${topInset}px;--game-safe-bottom:${bottomInset}px;`,
  }
}

export const buildGameSafeAreaStyle = (): string => readGameViewport().style

export function useGameSafeArea() {
  const safeAreaStyle = ref(buildGameSafeAreaStyle())
  const refresh = () => {
    safeAreaStyle.value = buildGameSafeAreaStyle()
  }
  if (getCurrentInstance()) onShow(refresh)
  return { safeAreaStyle: readonly(safeAreaStyle), refresh }
}

/**
 * Which keys of a game are held right now, by several fingers at once or on a keyboard:
 *   const keys = useHeldKeys({ keyboard: { ArrowLeft: 'left', ArrowRight: 'right', Space: 'jump' }, onPress: (key) => … })
 *   if (keys.isHeld('left')) x -= speed * seconds      asked in each step
 *   <DirectionPad :keys="keys" />                      for "left", "right", "up" and "down"
 *   <HeldKey :keys="keys" name="jump"><IconFont … /></HeldKey>
 * Two players have two of them. `keys.letGo()` when a round rests: whoever still holds a key then presses it anew.
 */
import { onHide, onShow } from '@dcloudio/uni-app'
import { computed, onBeforeUnmount, shallowRef, type ComputedRef } from 'vue'
import { hasOwn } from '@/utils/fields'

/** What a key on the screen needs to know. */
export interface KeyHolder<Key extends string> {
  isHeld(key: Key): boolean
  /** Replaces what this finger held before; nothing lets go. */
  hold(finger: number | string, keys: readonly Key[]): void
}
export interface HeldKeys<Key extends string> extends KeyHolder<Key> {
  /** The newest last, for games that follow one direction at a time. */
  held: ComputedRef<readonly Key[]>
  letGo: () => void
}

interface Options<Key extends string> {
  /** Keys of a keyboard by their place on it, such as "KeyA" or "ArrowLeft". */
  keyboard?: Readonly<Record<string, Key>>
  /** A key goes down. A second finger on it changes nothing. */
  onPress?: (key: Key) => void
}

export function useHeldKeys<Key extends string>({ keyboard = {}, onPress }: Options<Key> = {}): HeldKeys<Key> {
  const fingers = new Map<number | string, readonly Key[]>()
  const heldKeys = shallowRef<readonly Key[]>([])

  function hold(finger: number | string, keys: readonly Key[]) {
    if (keys.length) fingers.set(finger, keys)
    else fingers.delete(finger)
    const now = new Set([...fingers.values()].flat())
    const pressed = [...now].filter((key) => !heldKeys.value.includes(key))
    heldKeys.value = [...heldKeys.value.filter((key) => now.has(key)), ...pressed]
    if (onPress) for (const key of pressed) onPress(key)
  }

  function letGo() {
    fingers.clear()
    heldKeys.value = []
  }
  onHide(letGo)

  // #ifdef H5
  const onKey = (event: KeyboardEvent) => {
    const key = hasOwn(keyboard, event.code) && keyboard[event.code]
    if (!key || event.ctrlKey || event.metaKey || event.altKey) return
    // Arrows and the space bar would scroll the page, or press the button that was tapped last.
    event.preventDefault()
    if (!event.repeat) hold(event.code, event.type === 'keydown' ? [key] : [])
  }
  const listen = () => {
    window.addEventListener('keydown', onKey)
    window.addEventListener('keyup', onKey)
    // Another window hears of it when they come up again.
    window.addEventListener('blur', letGo)
  }
  const rest = () => {
    window.removeEventListener('keydown', onKey)
    window.removeEventListener('keyup', onKey)
    window.removeEventListener('blur', letGo)
  }
  if (Object.keys(keyboard).length) {
    listen()
    onShow(listen)
    onHide(rest)
    onBeforeUnmount(rest)
  }
  // #endif

  return { held: computed(() => heldKeys.value), isHeld: (key) => heldKeys.value.includes(key), hold, letGo }
}

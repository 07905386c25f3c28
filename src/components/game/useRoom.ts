import { getCurrentInstance, nextTick, onBeforeUnmount, onMounted, onUpdated, watch, type Ref } from 'vue'
import { countIn, recordOf } from '@/utils/fields'
import { expectedRoom, type Room } from './board-room'

/** Beside the board, and above and below it, in rpx: its own rim, and in a round the duck that looks over it. */
const AROUND = { setup: [96, 28], play: [60, 152], scrolling: [60, 40] }

/** Keeps `room` as large as the element `.room` allows, which fills all that is left on the stage. */
export function useRoom(room: Ref<Room | undefined>, isBefore: Ref<boolean>, scrolls: () => boolean): void {
  const owner = getCurrentInstance()?.proxy
  const knownRooms: Partial<Record<'setup' | 'play', Room>> = {}
  const now = () => (isBefore.value ? 'setup' : 'play')

  function measure() {
    const when = now()
    uni
      .createSelectorQuery()
      .in(owner)
      .select('.room')
      .boundingClientRect((box) => {
        const [beside, above] = AROUND[when === 'play' && scrolls() ? 'scrolling' : when]!
        const width = countIn(recordOf(box), 'width') - uni.upx2px(beside!)
        const height = countIn(recordOf(box), 'height') - uni.upx2px(above!)
        if (when !== now() || width <= 0 || height <= 0) return
        knownRooms[when] = { width, height }
        const last = room.value
        if (!last || Math.abs(last.width - width) + Math.abs(last.height - height) >= 1) room.value = knownRooms[when]
      })
      .exec()
  }

  // The board is drawn at once, by what was measured last time or what is usual.
  watch(isBefore, () => {
    room.value = knownRooms[now()] ?? expectedRoom(now())
    void nextTick(measure)
  })
  onMounted(measure)
  // Whatever came or went on the stage, with a round's clock each second: the room follows.
  onUpdated(measure)
  uni.onWindowResize?.(measure)
  onBeforeUnmount(() => uni.offWindowResize?.(measure))
}

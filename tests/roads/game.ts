import type { Road } from './lib/world'

export default {
  async 'find a game in the hall, begin a round and leave it without a trace'({ member }) {
    const player = await member()
    await player.open('/pages/game/index')
    await player.tap('连连看')
    await player.tap('开始游戏')
    await player.tap('开始')
    await player.tap('提示')
    await player.back()
    await player.back()
    await player.see(/今天还没玩/)
    await player.tap('.pk-act')
    await player.see('还没有游戏记录')
  },
} satisfies Record<string, Road>

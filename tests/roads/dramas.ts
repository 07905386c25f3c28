/*
 * A member opens one episode by watching a video and the next one with eggs, then finds the
 * balance and the place in the drama kept.
 */
import type { Road } from './lib/world'

export default {
  async 'watch a drama, and open one episode with a video and the next with eggs'({ member }) {
    const phone = await member(20)
    await phone.open('/pages/activity/index')
    await phone.tap('玩游戏、抽奖和更多')
    await phone.tap('短剧')
    await phone.tap('末班地铁之后')
    await phone.tap('播放第 1 集')
    await phone.see('.video')
    await phone.tap('6', '.grid')
    await phone.tap('看视频，打开第 6 集')
    await phone.see('已看完，可以关闭')
    // The video may be closed once it says it has been watched; closing it is what opens the
    // episode.
    await phone.tap('关闭')
    await phone.see('打开了')
    await phone.tap('7', '.grid')
    await phone.tap('用 5 枚金蛋')
    await phone.see('你有 20 枚')
    await phone.tap('用 5 枚金蛋打开第 7 集')
    await phone.see('打开了')
    await phone.open('/pages/user/wallet')
    // 20 eggs less 5 leaves 15, so the video has cost nothing.
    await phone.see('15')
    await phone.open('/pages/social/drama/detail?id=1')
    // Opened afresh, the drama goes on from the last episode that was opened.
    await phone.see('播放第 7 集')
  },
} satisfies Record<string, Road>

/*
 * Plays games alone and against others, to the end or broken off, and checks what each player is
 * told. The rooms for two and three are joined by a code copied from the host's phone. Games
 * against people are played in turns, so a phone waits for its turn before it taps.
 */
import type { Road } from './lib/world'

export default {
  async 'find a game in the hall, begin a round and leave it without a trace'({ member }) {
    const player = await member()
    await player.open('/pages/game/index')
    await player.tap('连连看')
    await player.tap('开始游戏')
    await player.tap('开始')
    await player.tap('提示')
    // Leaving in the middle of a round asks first, and the word given here is the answer.
    await player.back('离开')
    await player.see('能赢多少')
    await player.back()
    await player.see(/今天还没玩/)
    await player.tap('.pk-act')
    // A round that was left must not turn up in the history.
    await player.see('这里还没有游戏记录')
  },
  async 'solve an endgame with cards, for gold eggs'({ member }) {
    const player = await member()
    await player.open('/pages/game-b/doudizhu/index')
    await player.tap('开始残局')
    await player.see('你是地主，先出一手')
    // The computer players do the same each time, so these cards win.
    for (const card of [5, 2, 3, 1, 1]) {
      // The numbers are places in the hand as it is at that moment. Cards that were played are
      // gone and the rest move up, which is why 1 can come twice.
      await player.tap(`.card-hand .place:nth-child(${card})`)
      await player.see('已选')
      await player.tap('出牌')
      // Either text ends the wait: the turn comes round four times, and the fifth card solves the
      // game.
      await player.see(/轮到你出牌|残局解开/)
    }
    await player.see('金蛋已经入账')
    await player.tap('下一关')
    await player.see('你是地主，先出一手')
  },
  async 'meet a friend in a room, and win'({ member }) {
    const [host, guest] = [await member(), await member()]
    await host.open('/pages/game/connect-four/index')
    await host.tap('在线对战')
    await host.tap('创建房间')
    await host.tap('点一下复制')
    const code = await host.copied()
    await guest.open('/pages/game/connect-four/index')
    await guest.tap('在线对战')
    await guest.tap('输入房间码')
    await guest.fill('房间码', code)
    await guest.tap('进入房间')
    // Seven moves by turns: the host has moves 0, 2, 4 and 6, all in column 4, and so stacks four.
    // The guest gets three into column 5, one too few.
    for (let move = 0; move < 7; move++) {
      const [player, column] = move % 2 ? [guest, 5] : [host, 4]
      // Without this wait a tap could fall into the other player's turn and be lost.
      await player.see('轮到你')
      await player.tap(`.column:nth-child(${column})`)
    }
    await host.see('你赢了')
    await guest.see('这盘输了')
    // The next game leads to all ways of playing again.
    await guest.tap('再下一盘')
    await guest.see('快速匹配')
  },
  async "sit down at a table of cards by a friend's link, and hear who left"({ member }) {
    const [host, left, right] = [await member(), await member(), await member()]
    const table = '/pages/game-b/doudizhu/index'
    await host.open(table)
    await host.tap('在线对战')
    await host.tap('创建房间')
    await host.tap('点一下复制')
    const code = await host.copied()
    // The code in the address seats a guest without typing; the cards are dealt when the third
    // player is there.
    for (const guest of [left, right]) await guest.open(`${table}?room_code=${code}`)
    await host.see('底牌')
    await host.tap('.round-bar .pause')
    await host.tap('认输')
    await host.see(/^本局已按认输收口/)
    // Whether they win or lose with the host was drawn by lot.
    for (const guest of [left, right]) await guest.see(/离开或认输/)
  },
} satisfies Record<string, Road>

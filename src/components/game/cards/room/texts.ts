import { defineTexts } from '@/utils/i18n'
import '../practice/texts'

defineTexts({
  cardRoom: {
    online: ['在线对战', 'Online'],
    title: ['和真人打一局', 'Play real people'],
    note: ['在线对局没有金蛋', 'Online games earn no gold eggs'],
    match: ['快速匹配', 'Quick match'],

    created: ['房间已创建，把房间码发给两位好友', 'The room is open. Send two friends the code'],
    createdForFour: ['房间已创建，把房间码发给三位好友', 'The room is open. Send three friends the code'],
    seated: ['入座成功，等待其他玩家', 'You have a seat. Waiting for the others'],
    joined: ['加入成功，服务端已发牌', "You're in, and the cards are dealt"],
    matched: ['匹配成功，已经发牌', 'A table is found, and the cards are dealt'],
    arrived: ['{all} 人已到齐，服务端已发牌', 'All {all} are here, and the cards are dealt'],
    notYourTurn: ['还没轮到你出牌', "It isn't your turn yet"],
    chooseFirst: ['先选牌再出', 'Pick some cards first'],
    noPlay: ['这几张凑不成牌型', "These don't go together"],
    mustLead: ['轮到你先出，不能不出', "You lead, so you can't pass"],
    sayWait: ['{name}在想', '{name} is thinking'],
    moveFailed: ['出牌失败，请稍后重试', "Your play didn't arrive. Please try again"],
    playOn: ['继续打', 'Play on'],
    resignNote: [
      '在线 PK 中途认输即判负，且不计成绩、不产生积分。确定认输？',
      'Whoever gives up an online game has lost it. It counts nowhere and earns no gold eggs.',
    ],

    rules: [
      '每一手都有时间，倒数完了就轮到下一家。中途离开算认输，一直不出牌也可能算。',
      'Each turn has its time. When the clock runs out, the next player goes on. Leaving counts as giving up, and so may letting many turns pass.',
    ],
    waiting: ['再来 *{n} 位*就发牌', '*{n} more* and we deal'],
    waitingForAll: ['人齐了就发牌', 'We deal once all are here'],
    matching: ['5 秒没人来，就和电脑打', 'If nobody comes, you play the computer'],
    shareTitle: ['{game}在线 PK，房间码 {code}，点开即入座', '{game} online: room {code}. Open it, and you have a seat'],
    sharePromo: ['在线 PK 房间码 {code}，点开即入座', 'Room {code}: open it to sit down'],
    shareNote: ['三人成桌即刻发牌', 'The cards are dealt once three are here'],
    shareNoteForFour: ['四人成桌即刻发牌', 'The cards are dealt once four are here'],
    partner: ['这是搭档的牌，可以让给他', "That's your partner's: let it stand?"],
    turn: ['这一手', 'This turn'],
    playedForYou: ['时间到，替你出了一张', 'Time was up: a card was played for you'],
    passedForYou: ['时间到，替你过了这一手', 'Time was up: you passed'],

    again: ['再开一桌', 'Another table'],
    drawn: ['没有分出胜负', 'Nobody won'],
    over: ['对局已结束', 'The game is over'],
    winMessage: [
      '{how}，本局你获胜；在线对局不产生积分，也不计入成绩。',
      '{how}. You won. Online games earn no gold eggs and count nowhere.',
    ],
    loseMessage: [
      '{how}，本局你落败；在线对局不产生积分，也不计入成绩。',
      '{how}. You lost. Online games earn no gold eggs and count nowhere.',
    ],
    drawMessage: ['本局未分胜负；在线对局不产生积分，也不计入成绩。', 'Nobody won. Online games earn no gold eggs and count nowhere.'],
    rivalLeft: [
      '对手离开或认输，本局由服务端判你获胜；在线对局不产生积分，也不计入成绩。',
      'They left or gave up, so you won. Online games earn no gold eggs and count nowhere.',
    ],
    gaveUp: ['本局已按认输收口，不计成绩、不产生积分。', 'The game counts as given up. It earns no gold eggs and counts nowhere.'],
    slept: ['你一直没有出牌。', 'You let your turns pass. '],
    partnerLeft: ['搭档离开或认输了。', 'Your partner left or gave up. '],
    otherLeft: ['有人离开或认输了。', 'Somebody left or gave up. '],
  },
})

import { defineTexts } from '@/utils/i18n'

/** Around the rooms in which members play each other, whatever the game. */
defineTexts({
  gameRoom: {
    loginNote: ['登录后就能和别人对战', 'Log in to play against others'],
    gotIt: ['知道了', 'Got it'],
    tryLater: ['请稍后重试', 'Please try again later'],
    create: ['创建房间', 'Open a room'],
    join: ['输入房间码', 'Enter a code'],
    typeCode: ['好友的房间码', "Your friend's room code"],
    enter: ['进入房间', 'Join'],
    freeSeat: ['空位', 'Free seat'],
    code: ['房间码', 'Room code'],
    tapToCopy: ['点一下复制', 'Tap to copy'],
    codeCopied: ['房间码已复制', 'Code copied'],
    searching: ['正在找对手', 'Looking for somebody'],
    invite: ['叫朋友来', 'Invite a friend'],
    leave: ['离开', 'Leave'],
    createFailed: ['创建房间失败', "The room couldn't be opened"],
    joinFailed: ['无法加入房间', "You couldn't join the room"],
    gone: ['房间不存在或已失效', "This room doesn't exist, or is over"],
    expired: ['房间已失效，请重新邀请', 'The room has expired. Please invite again'],
    seatGone: ['离开太久，座位让出来了', 'You were away too long, and your seat is free'],
    returned: ['上一局还没结束，接着玩', 'Your last game still goes on'],
    matchFailed: ['匹配失败，请稍后重试', 'No match right now. Please try again later'],
    nobody: ['暂无在线对手，已切换为人机对战', 'Nobody is free right now, so you play the duck'],
    matchTimeout: ['匹配超时，已切换为人机对战', 'The search took too long, so you play the duck'],
    cutOff: ['网络断了，正在重连', 'No connection. Trying again'],
    resignTitle: ['认输退出', 'Give up?'],
    resign: ['认输', 'Give up'],
    resignFailed: ['认输失败，请稍后重试', "That didn't arrive. Please try again later"],
  },
  /** The same where a board game is played in them. */
  boardRoom: {
    created: ['房间已创建，把房间码发给好友', 'The room is open. Send a friend the code'],
    joined: ['加入成功，{side}先行', "You're in. {side} begins"],
    matched: ['匹配成功，{side}先行', 'Somebody is here. {side} begins'],
    arrived: ['好友已进入，{side}先行', 'Your friend is here. {side} begins'],
    notYourTurn: ['还没轮到你落子', "It isn't your turn yet"],
    moveFailed: ['落子失败，请稍后重试', "Your move didn't arrive. Please try again"],
    playOn: ['继续下', 'Play on'],
    resignNote: [
      '在线 PK 中途退出即判负，且不计成绩、不产生积分。确定认输？',
      'Whoever leaves an online game has lost it. It counts nowhere and earns no gold eggs.',
    ],
  },
})

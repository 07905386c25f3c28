/** Posters that invite, as the app shows them and the server draws them. One is asked for by the place of its ground here, from 1. */

/** From the top down to where the white begins. */
export const POSTER_GROUNDS: readonly (readonly [top: string, below: string])[] = [
  ['#4B3FE3', '#6A6FFF'],
  ['#FF6B45', '#FF9A7A'],
  ['#15A877', '#4CD4A1'],
  ['#2C2290', '#4B3FE3'],
  ['#F2A90C', '#FFCF5C'],
  ['#9570FF', '#C4B0FF'],
]
/** The only light one. */
export const GOLDEN = 5

/** Chinese and English. A new line is one on the poster too. */
export const POSTER_WORDS = {
  inviteEarn: ['出门走走\n捡金蛋去', 'Go for a walk,\nfind gold eggs'],
  subSlogan: ['做任务、玩游戏\n攒金蛋换好东西', 'Tasks and games\nbring eggs to spend'],
  scanJoin: ['扫码加入', 'Scan to join'],
  myInviteCode: ['我的邀请码', 'My invite code'],
} satisfies Record<string, [string, string]>

import { COUPLE_MATCH_DESCRIPTIONS } from '@/game-kit/rules/couple-match'

/** Games that friends play by each other's link. */
export default {
  ...Object.fromEntries(COUPLE_MATCH_DESCRIPTIONS.map(([, words]) => words)),
  '{name}接受了你的游戏邀请': '{name} came to play by your link',
  重新注册的账号没有邀请奖励: 'An account that was registered again earns no invitation reward',
}

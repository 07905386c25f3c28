/** Friends who come by a game's link: who brought the member is kept, and meeting in a game brings both some eggs. */
import { REFUSED } from '@/api/codes'
import type { gameApi } from '@/api/modules/game'
import { areFriends } from '../../friends/follows'
import { book, isBooked } from '../../eggs/ledger'
import { bookReward } from '../../eggs/reward-news'
import { answers, defineFamily, refuse, type Call, type Database } from '../../family'
import { isReturning } from '../../members/former-logins'
import { tellBrought } from '../../messages/invite-notices'
import { startOfDay } from '../../time'
import { gameOf } from '../game-rows'
import { hasBlocked } from '../../friends/blocks'

const EGGS = 5
/** New friends a day: by whose link one came, and who came by one's own. */
const A_DAY = { guest: 1, host: 5 }

/**
 * Finds the member behind the code. An unknown code and one of a disabled member get the same
 * refusal, and one's own code is refused too. Both routes call it before they write anything.
 */
function hostOf({ db, memberId, input }: Call): number {
  const code = input.text('invite_code', undefined, 40)
  const host =
    db.value<number>('SELECT id FROM member WHERE invite_code = :code AND disabled_at IS NULL', { code }) ??
    refuse(REFUSED.notThere, '没有找到这个邀请码')
  return host === memberId ? refuse(REFUSED.badRequest, '不能邀请自己') : host
}

/**
 * Counts today's bookings in the member's ledger, so no counter has to be kept. The star stands
 * for the pair: when 12 comes by the link of 2, the guest's row is game-invite:2:12:guest and
 * matches game-invite:*:guest.
 */
const isDayFull = (db: Database, memberId: number, side: keyof typeof A_DAY, now: number) =>
  db.value<number>('SELECT COUNT(*) FROM ledger WHERE member_id = :memberId AND created_at >= :today AND source GLOB :source', {
    memberId,
    today: startOfDay(now),
    source: `game-invite:*:${side}`,
  })! >= A_DAY[side]

export default defineFamily({
  tables: `
    CREATE TABLE game_invite (member_id INTEGER PRIMARY KEY, inviter_id INTEGER NOT NULL, game TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE INDEX game_invite_inviter ON game_invite (inviter_id)`,
  personal: {
    // Removes the member's own row as well as those of everybody they brought.
    game_invite: (db, memberId) => void db.run('DELETE FROM game_invite WHERE :memberId IN (member_id, inviter_id)', { memberId }),
  },
  routes: {
    // The first one stays.
    'POST /game/invite/bind': answers<typeof gameApi.bindGameInvite>((call) => {
      const { db, memberId, input, now } = call
      const values = { memberId, host: hostOf(call), game: gameOf(input.text('game_type')).code, now }
      // The member is the primary key, so a second bind is ignored without an error.
      db.run('INSERT OR IGNORE INTO game_invite VALUES (:memberId, :host, :game, :now)', values)
      return {}
    }),

    'POST /game/invite/claim': answers<typeof gameApi.claimGameInvite>((call) => {
      const { db, memberId, input, now } = call
      const host = hostOf(call)
      const game = gameOf(input.text('game_key'))
      // Two bring each other eggs once, whoever sent the link.
      const source = `game-invite:${Math.min(memberId, host)}:${Math.max(memberId, host)}`
      const nothing = { rewarded: false, inviter_reward: 0, invitee_reward: 0 }
      return db.transaction(() => {
        // Looks for the guest's row, because a returning host has none. It comes before the daily
        // limits: a repeated claim on the same day would otherwise answer capped, as the first one
        // filled the guest's day.
        if (isBooked(db, `${source}:guest`)) return { ...nothing, already: true }
        if (isReturning(db, memberId)) refuse(REFUSED.badRequest, '重新注册的账号没有邀请奖励')
        // Either side being full stops both payments. Nothing is booked, so the two may claim
        // again another day.
        if (isDayFull(db, memberId, 'guest', now) || isDayFull(db, host, 'host', now)) return { ...nothing, capped: true }
        const reward = { amount: EGGS, kind: 'invite', title: game.name } as const
        book(db, { ...reward, memberId, source: `${source}:guest` }, now)
        // Else the same friends could be brought again with each new account.
        const isPaid = !isReturning(db, host)
        if (isPaid) {
          bookReward(db, { ...reward, memberId: host, source: `${source}:host` }, now)
          // A host who has blocked the guest still gets the eggs, but no message about them.
          if (!hasBlocked(db, host, memberId)) tellBrought(db, host, memberId, '接受了你的游戏邀请', EGGS, now)
        }
        return {
          rewarded: true,
          inviter_reward: isPaid ? EGGS : 0,
          invitee_reward: EGGS,
          mutual_follow: areFriends(db, memberId, host),
        }
      })
    }),
  },
})

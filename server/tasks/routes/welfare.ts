import type { welfareApi } from '@/api/modules/welfare'
import { answers, defineFamily } from '../../family'
import { chestStatus, claimLadder, ladderOf, openChest, watchToken } from '../welfare'

export default defineFamily({
  routes: {
    'GET /welfare/chest-status': answers<typeof welfareApi.getChestStatus>(({ db, memberId, now }) => {
      const chest = chestStatus(db, memberId, now)
      return {
        chest: { ...chest, video_watch_token: chest.next_action === 'video' ? watchToken(db, memberId, now) : '' },
        ladder: ladderOf(db, memberId, now),
        cash_withdraw_enabled: 1,
      }
    }),
    'POST /welfare/chest/open': answers<typeof welfareApi.openChest>(({ db, memberId, input, now }) => {
      const { reward, seq } = openChest(db, memberId, input.text('idempotency_key', undefined, 200), input.text('video_watch_id', ''), now)
      return { reward_integral: reward, opened_seq: seq, next_open_at: chestStatus(db, memberId, now).next_open_at }
    }),
    'POST /welfare/ladder/claim': answers<typeof welfareApi.claimLadderReward>(({ db, memberId, input, now }) => ({
      reward_integral: claimLadder(db, memberId, input.integer('count'), now),
    })),
  },
})

/** What two friends hear of each other when one has brought the other here, so that neither has to search. */
import { INVITE_REWARD } from '@/api/codes/invites'
import { defineFamily, type Database } from '../family'
import { memberById, type Member } from '../members/members'
import type { Notice } from './notice-kind'
import { notify } from './notifications'

const about = ({ id }: Member): Omit<Notice, 'title' | 'content'> => ({
  category: 'interaction',
  route: `/pages/user/user-profile/index?userId=${id}`,
  bizType: 'invite',
  bizId: id,
  from: id,
})

export function tellJoined(db: Database, friend: Member, now: number): void {
  const inviter = friend.invited_by && memberById(db, friend.invited_by)
  if (!inviter || inviter.disabled_at) return
  const content = `TA 做完第一个平台任务（登录不算），你得 ${INVITE_REWARD.task} 枚金蛋。互相关注，就能聊天。`
  notify(db, inviter.id, { ...about(friend), title: `你邀请的${friend.nickname}来了`, content }, now)
  notify(db, friend.id, { ...about(inviter), title: `${inviter.nickname}邀请你来的`, content: '去打个招呼。互相关注，就能聊天。' }, now)
}

/** Gold eggs that come from a friend's deed say whose it was. `route` is where it stands, beside the record of gold eggs. */
export const tellBrought = (
  db: Database,
  inviterId: number,
  friendId: number,
  deed: string,
  eggs: number,
  now: number,
  route = '/pages/user/integral',
) =>
  void notify(
    db,
    inviterId,
    {
      category: 'interaction',
      title: `${memberById(db, friendId).nickname}${deed}`,
      content: `你得到 ${eggs} 枚金蛋。`,
      route,
      bizType: 'eggs',
      from: friendId,
    },
    now,
  )

export default defineFamily({
  notices: { invite: { kind: 'follow' } },
})

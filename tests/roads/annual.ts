/*
 * One member shares a yearly comparison, and a second phone opens it by the copied friend id,
 * joins by SMS and reads who is ahead. The member marks a place first, because the last line
 * expects that side to lead somebody who has only just joined.
 */
import { joinBySms } from './lib/login'
import { dayText } from '../../server/time'
import type { Road } from './lib/world'

/**
 * Taken from the clock when the module loads, so both phones ask for the same, current year.
 */
const YEAR = dayText(Date.now()).slice(0, 4)

export default {
  async 'answer a friend who sent their year, and see who is ahead'(world) {
    const [sharing, friend] = [await world.member(), await world.stranger()]
    await sharing.open('/pages/citywalk/detail?key=hz-canal')
    await sharing.tap('.head .mark:last-child')
    await sharing.see('.mark.is-on')
    await sharing.open(`/pages/annual/index?year=${YEAR}`)
    await sharing.tap('和朋友比一比')
    await sharing.see('今年还没比过')
    await sharing.tap('复制')

    await friend.open(`/pages/annual/pk?year=${YEAR}&friend_id=${await sharing.copied()}`)
    await joinBySms(friend, world)
    await friend.see('现在 TA 领先')
  },
} satisfies Record<string, Road>

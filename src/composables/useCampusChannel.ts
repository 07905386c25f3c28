/**
 * What each page of the campus channel does: it takes the channel from its address, learns the rest from the server, and hands
 * it on with each link and share.
 *   const channel = useCampusChannel()
 *   onLoad((given) => { channel.enter(pageQuery(given)); void channel.settle() })
 *   openPage(channel.link('/pages/campus/brand-detail', { id }))
 *   <CampusBottomNav v-if="channel.menus.value" v-bind="channel.bar.value" active="brands" />
 */
import { computed, reactive, shallowRef } from 'vue'
import { campusChannelApi, type CampusChannelContext, type CampusChannelHome, type CampusChannelQuery } from '@/api/modules/campus-channel'
import {
  buildCampusChannelQuery,
  buildCampusSharePath,
  resolveCampusChannelCode,
  type CampusNavItem,
  type CampusShareKind,
} from '@/subjects/campus/campus-channel'
import { countOf } from '@/utils/fields'
import { pageUrl, type PagePath } from '@/utils/navigation'
import { appendQuery } from '@/utils/query'
import { DEFAULT_SHARE_IMAGE } from '@/subjects/share/brand'
import { resolveCampusBottomNav } from './campus-nav'
import { useShareMenu } from './useShareMenu'

const idOf = (value?: string) => Math.max(0, Math.trunc(countOf(value)))

export function useCampusChannel() {
  const place = reactive({ partnerId: 0, schoolId: 0, channelCode: '' })
  const context = shallowRef<CampusChannelContext>()
  /** Unknown until the bar can be drawn. */
  const menus = shallowRef<CampusNavItem[]>()

  const params = () => ({
    ...(place.partnerId && { partner_id: place.partnerId }),
    ...(place.schoolId && { school_id: place.schoolId }),
    ...(place.channelCode && { channel_code: place.channelCode }),
  })

  function enter(query: Record<string, string | undefined>): void {
    Object.assign(place, {
      partnerId: idOf(query.partner_id),
      schoolId: idOf(query.school_id),
      channelCode: resolveCampusChannelCode(query),
    })
  }

  /** What a thing of the channel says of it counts more than the address. */
  function belongTo({ partner_id, school_id }: CampusChannelQuery): void {
    Object.assign(place, { partnerId: Number(partner_id) || place.partnerId, schoolId: Number(school_id) || place.schoolId })
  }

  /** For the pages whose openings from a share the partner counts. */
  function countShare({ src }: { src?: string }): void {
    if (src === 'share') campusChannelApi.reportCampusEvent({ event: 'share_open', ...params() })
  }

  /** Asks whose channel it is. Without an answer counts what the channel's home says, for pages that ask for it. Never rejects. */
  async function settle(ownHome?: Promise<CampusChannelHome>, homepageId = 0): Promise<void> {
    const [found, home] = await Promise.all([
      campusChannelApi.getChannelContext(params()).catch(() => undefined),
      ownHome?.catch(() => undefined),
    ])
    context.value = found ?? context.value
    const { items, partnerId, schoolId, channelCode } = await resolveCampusBottomNav({ context: context.value, home, ...place, homepageId })
    Object.assign(place, { partnerId, schoolId, channelCode })
    menus.value = items
  }

  const link = (path: PagePath, query: Parameters<typeof pageUrl>[1] = {}) =>
    appendQuery(pageUrl(path, query as never), buildCampusChannelQuery(place))

  /** What friends get who are shown the page. */
  const share = (kind: CampusShareKind, title: () => string | undefined, id: () => number = () => 0) =>
    useShareMenu({ title, path: () => buildCampusSharePath(kind, { ...place, id: id() }), imageUrl: DEFAULT_SHARE_IMAGE })

  const bar = computed(() => ({ partnerId: place.partnerId, schoolId: place.schoolId, menus: menus.value }))

  return { place, context, menus, bar, params, enter, belongTo, countShare, settle, link, share }
}

/** The tasks behind a shop's code as their page reads them: every part there, numbers as numbers, the tasks in their order. */
import type { HubGain, HubHeader, HubModule, HubRecord } from '@/api/modules/hub'
import { figureIn, isPlainObject, numberIn, recordOf, rowsOf, textIn, type Foreign } from '@/utils/fields'

export function readHub(hub: Foreign<HubRecord> | undefined): HubRecord {
  // An answer without the record is none: the page offers another try.
  if (!isPlainObject(hub)) throw new Error('No hub')
  const word = (name: keyof HubHeader) => textIn(hub.header, name)
  const count = (name: keyof HubRecord['benefit_stats']) => figureIn(hub.benefit_stats, name)
  return {
    ...(hub as HubRecord),
    header: {
      logo: word('logo'),
      name: word('name'),
      description: word('description'),
      title: word('title'),
      store_name: word('store_name'),
      background: word('background'),
    },
    modules: rowsOf(hub.modules as HubModule[]).sort((one, other) => numberIn(one, 'sort_order') - numberIn(other, 'sort_order')),
    user_module_status: recordOf(hub.user_module_status) as HubRecord['user_module_status'],
    benefit_stats: { completed: count('completed'), total: count('total'), points: count('points') },
    verify_code: textIn(hub, 'verify_code'),
    campaign_id: numberIn(hub, 'campaign_id'),
  }
}

export const readGain = (gain: HubGain): HubGain => ({ ...gain, points: numberIn(gain, 'points') })

/** The boards of a city by what one is out for. */
import type { RankBoardSection, RankGroup } from '@/api/modules/rank'
import { textsOf } from '@/utils/i18n'
import './texts'

const say = textsOf('rankCityPage')
const GROUPS: RankGroup[] = ['eat', 'stroll', 'play', 'stay', 'learn', 'redeem', 'task', 'other']

/** Groups without boards are left out, and so are boards of a group that we don't know. */
export function groupsOf<Section extends Partial<RankBoardSection>>(sections: Section[]) {
  return GROUPS.map((key) => {
    const groupSections = sections.filter(({ group }) => (group || 'other') === key)
    const n = groupSections.filter(({ open }) => open).length
    return { key, title: say(key), hint: n ? say('groupOpen', { n }) : say('groupPreparing'), sections: groupSections }
  }).filter((group) => group.sections.length)
}

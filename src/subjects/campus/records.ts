/** What the campus channel sends, as its pages read it: a list is a list, a number a number, and what isn't there has its default. */
import type {
  CampusActivity,
  CampusBenefit,
  CampusBrandDetail,
  CampusChannelHome,
  CampusClaimRow,
  CampusTaskRow,
} from '@/api/modules/campus-channel'
import { numberIn, numberOf, rowsOf, textIn, textOf, withoutNulls, type Foreign } from '@/utils/fields'

const RUNNING = 2

/** Who says nothing of its state has it open. */
export const campusActivityOf = (activity: Foreign<CampusActivity>): CampusActivity => ({
  ...(withoutNulls(activity) as CampusActivity),
  id: numberIn(activity, 'id'),
  name: textIn(activity, 'name', 'title'),
  status: numberOf(activity.status, RUNNING),
})

export const campusTaskOf = <Task extends CampusTaskRow>(task: Foreign<Task>): Task => {
  const row = withoutNulls(task) as unknown as Task
  return { ...row, id: numberOf(row.id), reward: { text: textOf(row.reward?.text, row.reward) }, my_claimed: !!numberOf(row.my_claimed) }
}

const benefitsIn = (rights: unknown): CampusBenefit[] => rowsOf(rights as CampusBenefit[]).map(withoutNulls)
const partsOf = ({ activities, tasks, rights }: Foreign<Pick<CampusChannelHome, 'activities' | 'tasks' | 'rights'>>) => ({
  activities: rowsOf(activities as CampusActivity[]).map((row) => campusActivityOf(row)),
  tasks: rowsOf(tasks as CampusTaskRow[]).map((row) => campusTaskOf<CampusTaskRow>(row)),
  rights: benefitsIn(rights),
})

export const channelHomeOf = (home: Foreign<CampusChannelHome>): CampusChannelHome => ({
  ...(withoutNulls(home) as CampusChannelHome),
  ...partsOf(home),
  brands: rowsOf(home.brands as CampusChannelHome['brands']),
})

export const campusBrandOf = (brand: Foreign<CampusBrandDetail>): CampusBrandDetail => ({
  ...(withoutNulls(brand) as CampusBrandDetail),
  ...partsOf(brand),
})

/** Something that a student has claimed, in a list or alone. */
export const campusClaimOf = <Claim extends CampusClaimRow>(claim: Foreign<Claim>): Claim => {
  const row = withoutNulls(claim) as unknown as Claim
  return { ...row, claim_id: numberOf(row.claim_id), status: numberOf(row.status), pickup_code: textOf(row.pickup_code) }
}

/** What a form still lacks, in the order in which its fields stand; empty when it can be sent. */
import { t, type TextKeys } from '@/utils/i18n'
import { isPhone } from './useLead'

export interface GroupMealForm {
  contact_name: string
  contact_phone: string
  party_size: string
  meal_date: string
}
export interface StoreVisitForm {
  contact_name: string
  contact_phone: string
  account_name: string
  content_plan: string
}

const LEAST_PARTY = 6
const LEAST_PLAN = 10

const first = (checks: [isMissing: boolean, key: TextKeys['diningHelp']][]): string => {
  const key = checks.find(([isMissing]) => isMissing)?.[1]
  return key ? t(`diningHelp.${key}`) : ''
}

export const groupMealProblem = (storeId: number, form: GroupMealForm): string =>
  first([
    [!storeId, 'noStoreMeal'],
    [!form.contact_name.trim(), 'noName'],
    [!isPhone(form.contact_phone), 'wrongPhone'],
    [!(Number(form.party_size) >= LEAST_PARTY), 'smallParty'],
    [!form.meal_date, 'noDate'],
  ])

export const storeVisitProblem = (storeId: number, form: StoreVisitForm): string =>
  first([
    [!storeId, 'noStoreVisit'],
    [!form.contact_name.trim(), 'noName'],
    [!isPhone(form.contact_phone), 'wrongPhone'],
    [!form.account_name.trim(), 'noAccount'],
    [[...form.content_plan.trim()].length < LEAST_PLAN, 'shortPlan'],
  ])

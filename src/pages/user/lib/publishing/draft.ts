/** What a writer types, what is still missing, what it costs, and what is sent of it. */
import type { TextKeys } from '@/utils/i18n'
import type { AnnouncementDetail, AnnouncementDraft } from '@/api/modules/daren-announcement'
import { parseTagList } from '@/components/announcement/record'
import { areRewardsBound } from '@/utils/capabilities'
import { numberOf } from '@/utils/fields'
import { EGGS_PER_YUAN } from '@/utils/money'

/** Numbers are texts until they are sent. */
export const emptyForm = () => ({
  announcement_type: 4,
  title: '',
  brand_name: '',
  platform_tags: ['xiaohongshu'],
  min_fans: '',
  total_quota: '',
  deadline: '',
  reward_integral: '',
  commission_rate: '',
  gift_description: '',
  total_budget: '',
  /** Where rewards never become money, the budget is typed in eggs; it is sent in yuan like all others. */
  in_eggs: areRewardsBound(),
  school_scope: 0,
  school_ids: '',
  description: '',
})
export type PublishForm = ReturnType<typeof emptyForm>

const whole = (text: string) => Number.parseInt(text, 10) || 0
const decimal = (text: string) => Number.parseFloat(text) || 0
const unitsPerYuan = (inEggs: boolean) => (inEggs ? EGGS_PER_YUAN : 1)
/** 0 is a budget, nothing is none. */
export const budgetOf = ({ total_budget, in_eggs }: PublishForm): number | null => {
  const budget = in_eggs ? Number.parseInt(total_budget, 10) : Number.parseFloat(total_budget)
  return Number.isNaN(budget) ? null : budget
}
export const schoolsOf = ({ school_ids }: Pick<PublishForm, 'school_ids'>) => school_ids.split(/[,，\s]+/).filter(Boolean)

/** Of one step of the form, as the key of a sentence; the steps in their order find the first thing missing. */
export function problemOf(form: PublishForm, step: number): TextKeys['announcementPublishPage'] | '' {
  if (step === 0) return form.title.trim() ? '' : 'needTitle'
  if (step === 1) {
    if (!whole(form.total_quota) && budgetOf(form) === null) return 'needBudget'
    const hasReward = whole(form.reward_integral) > 0 || decimal(form.commission_rate) > 0 || !!form.gift_description.trim()
    return hasReward ? '' : 'needReward'
  }
  return form.school_scope === 1 && !schoolsOf(form).length ? 'needSchools' : ''
}

/** The eggs that are set aside when it is sent. */
export function costOf(form: PublishForm) {
  const [budget, eggs, places] = [budgetOf(form), whole(form.reward_integral), whole(form.total_quota)]
  return { budget, eggs, places, total: Math.max(0, (form.in_eggs ? budget : null) ?? eggs * places) }
}

export function draftOf(form: PublishForm): AnnouncementDraft {
  const budget = budgetOf(form)
  const gift_description = form.gift_description.trim()
  const lastMoment = `${form.deadline} 23:59:59`
  return {
    title: form.title.trim(),
    announcement_type: form.announcement_type,
    content_type: 3,
    item_type: 1,
    brand_name: form.brand_name.trim(),
    platform_tags: form.platform_tags,
    min_fans: whole(form.min_fans),
    total_quota: whole(form.total_quota),
    reward_integral: whole(form.reward_integral),
    commission_rate: decimal(form.commission_rate),
    gift_description,
    reward_type: gift_description ? 3 : 4,
    total_budget: budget === null ? null : budget / unitsPerYuan(form.in_eggs),
    school_scope: form.school_scope,
    school_ids:
      form.school_scope === 1
        ? schoolsOf(form)
            .map(whole)
            .filter((id) => id > 0)
        : [],
    description: form.description.trim(),
    source_client: 'mp',
    ...(form.deadline && { deadline_time: lastMoment, end_time: lastMoment }),
  }
}

/** A stored announcement as it was typed: what is 0 was left empty. */
export function formOf(record: Partial<AnnouncementDetail>): PublishForm {
  const text = (value: unknown) => (numberOf(value) ? String(value) : '')
  const type = Number(record.announcement_type)
  const in_eggs = areRewardsBound()
  return {
    // The fourth kind goes by its name.
    announcement_type: type >= 1 && type <= 3 ? type : 4,
    title: record.title ?? '',
    brand_name: record.brand_name ?? '',
    platform_tags: parseTagList(record.platform_tags),
    min_fans: text(record.min_fans),
    total_quota: text(record.total_quota),
    deadline: record.deadline_time?.slice(0, 10) ?? '',
    reward_integral: text(record.reward_integral),
    commission_rate: text(record.commission_rate),
    gift_description: record.gift_description ?? '',
    total_budget:
      numberOf(record.total_budget, -1) < 0 ? '' : String(Math.round(numberOf(record.total_budget) * unitsPerYuan(in_eggs) * 100) / 100),
    in_eggs,
    school_scope: numberOf(record.school_scope),
    school_ids: (record.school_ids ?? []).join(','),
    description: record.description ?? '',
  }
}

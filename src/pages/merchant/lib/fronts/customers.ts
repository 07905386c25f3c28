import { inWords } from './english'
import { SAMPLE_CUSTOMERS } from './sample-data'

const TAGS: Record<string, string> = { vip: 'VIP', active: '活跃', silent: '沉默' }

/** By name or by what they did last, exactly as it was typed; then by one of their tags. */
export const findCustomers = (words: string, filter: string | number) =>
  SAMPLE_CUSTOMERS.filter(
    ({ name, tags, recentInteraction }) =>
      (name.includes(words) || inWords(recentInteraction).includes(words)) && (!filter || tags.includes(TAGS[filter]!)),
  )

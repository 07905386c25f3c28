/** The member centre: who the member is, what they may claim, and the way up. Each of its answers may fail alone. */
import { computed, ref, shallowRef } from 'vue'
import { levelApi, type UserLevelRecord } from '@/api/modules/level'
import { userApi } from '@/api/modules/user'
import { walletApi, type WithdrawRuleSet } from '@/api/modules/wallet'
import { showToast } from '@/utils/dialog'
import { isPlainObject, numberOf, recordOf, textOf } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { isRefusal, reasonOr } from '@/utils/request'
import { inTime } from '@/utils/within'
import {
  buildPrivilegeCards,
  claimableOf,
  hasNextLevel,
  levelTitle,
  nextLevelName,
  readLadder,
  readProfile,
  type MemberPrivilegeCard,
} from './centre'
import { readTabs, rulesByLevel } from './level-privileges'
import { unwrapData } from './member-level'

/**
 * The keys double as the names of the requests in `load` and of the entries in `missing`. A key
 * stays absent until its answer has come.
 */
interface Answers {
  level?: UserLevelRecord
  levels?: unknown
  privileges?: unknown
  rules?: WithdrawRuleSet
  profile?: unknown
}

export function useMemberCentre() {
  // Shallow, so only a new object makes the computed values run again. Each change therefore
  // copies the answers and replaces them whole.
  const answers = shallowRef<Answers>({})
  const loading = ref(false)
  // Names of the answers that failed without being refused. `hasGaps` is true while there are any.
  const missing = shallowRef<(keyof Answers)[]>([])
  // Holds the id of the privilege being claimed, and 0 when none is.
  const claiming = ref(0)

  const profile = computed(() => readProfile(answers.value.level, answers.value.profile))
  // With withdrawals switched off as a whole, no level gets a rule, even if the server still sends
  // some.
  const rules = computed(() => rulesByLevel(answers.value.rules?.global_enabled ? answers.value.rules.rules : []))
  const ladder = computed(() =>
    readLadder(answers.value.levels, answers.value.level?.multipliers, profile.value.current_level_value, rules.value),
  )
  /** Where the own level doesn't name them, the ladder does. */
  const privileges = computed(() => {
    // The nested level is asked first, then the flat field, then the ladder's row for the same
    // number.
    const { level, levels } = answers.value
    const ownTab = readTabs(levels).find((tab) => tab.level === profile.value.current_level_value)
    return level?.current_level?.privileges ?? level?.privileges ?? ownTab?.privileges ?? {}
  })
  const cards = computed(() =>
    buildPrivilegeCards(claimableOf(answers.value.privileges), privileges.value, profile.value.current_level_value),
  )
  /** Without the level and without the profile there is nobody to show. */
  const isKnown = computed(() => isPlainObject(answers.value.level) || isPlainObject(answers.value.profile))
  /** Only the level's answer tells how far it is to the next. */
  const isGrowthKnown = computed(() => isPlainObject(answers.value.level))

  async function load(): Promise<void> {
    loading.value = true
    // All five requests start here at once, before any is awaited. The original promises are kept
    // because a late answer is picked up from them further down.
    const requests: [keyof Answers, Promise<unknown>][] = [
      ['level', levelApi.getUserLevel()],
      ['levels', levelApi.getUserLevels()],
      ['privileges', levelApi.getUserPrivileges()],
      ['rules', walletApi.getWithdrawRules()],
      ['profile', userApi.getUserInfo()],
    ]
    const results = await Promise.allSettled(requests.map(([, answer]) => inTime(answer)))
    // Starts from what is already there, so a reload that loses one answer keeps its earlier
    // value.
    const found = { ...answers.value }
    const lost: (keyof Answers)[] = []
    results.forEach((result, index) => {
      // `allSettled` keeps the order of the requests, so the index leads back to the name and
      // promise.
      const [name, answer] = requests[index]!
      if (result.status === 'fulfilled') return void (found[name] = unwrapData(result.value) as never)
      logger.warn('加载会员数据失败:', result.reason)
      // What the server refuses it refuses again.
      if (!isRefusal(result.reason)) lost.push(name)
      // One that nobody waited for any longer still counts.
      answer.then(
        (late) => keepLate(name, late),
        () => {},
      )
    })
    // Set once for all the results, so the page doesn't change piece by piece.
    answers.value = found
    missing.value = lost
    loading.value = false
  }

  // Merges into the answers as they are when the late one comes, so it touches only its own key.
  // Taking the name out of `missing` may also end `hasGaps`.
  function keepLate(name: keyof Answers, answer: unknown): void {
    answers.value = { ...answers.value, [name]: unwrapData(answer) }
    missing.value = missing.value.filter((other) => other !== name)
  }

  /** One at a time for the whole page. */
  async function claim({ id }: MemberPrivilegeCard): Promise<void> {
    // An id of 0 can't be claimed, since 0 is what marks `claiming` as free.
    if (!id || claiming.value) return
    claiming.value = id
    try {
      const { code, message, integral } = recordOf(await levelApi.claimPrivilege(id))
      // A reply can arrive and still say no in its code. Thrown here, it goes through the same
      // `catch` as a failed request.
      if (![0, 200].includes(numberOf(code))) throw new Error(textOf(message))
      // Read after the await, so answers that came in during the claim are not overwritten. The
      // result is stored and read by `claimableOf` again, which must therefore accept its own
      // output.
      const claimable = claimableOf(answers.value.privileges).filter((privilege) => privilege.id !== id)
      answers.value = { ...answers.value, privileges: claimable }
      showToast(numberOf(integral) ? t('memberPage.claimedEggs', { n: numberOf(integral) }) : t('memberPage.claimSuccess'), { done: true })
    } catch (error) {
      showToast(reasonOr(error, t('memberPage.claimFail')))
    } finally {
      // Runs after success and failure alike; without it one failed claim would block all later
      // ones.
      claiming.value = 0
    }
  }

  return {
    loading,
    hasGaps: computed(() => missing.value.length > 0),
    isKnown,
    isGrowthKnown,
    profile,
    ladder,
    cards,
    claiming,
    title: computed(() => levelTitle(profile.value, ladder.value)),
    hasNext: computed(() => hasNextLevel(answers.value.level, ladder.value)),
    next: computed(() => nextLevelName(answers.value.level, ladder.value)),
    load,
    claim,
  }
}

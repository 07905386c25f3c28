/** Claiming many rewards: all of them with one answer, or the chosen ones in turn, each with its own. */
import { computed, reactive, ref, type Ref } from 'vue'
import type { LadderStep } from '@/api/modules/welfare'
import { beside } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t, textsOf } from '@/utils/i18n'
import { reasonOr } from '@/utils/request'
import { recordIdOf, type TaskCard } from './card'
import type { SigninRewardRow } from './signin-rewards'
import type { ClaimHooks, Claims } from './useClaims'
import { canOpenFree, type WelfareSummary } from './useWelfare'

/**
 * Gathers every reward that can be claimed now and claims them through the functions of useClaims.
 * claimAllRewards runs through them and ends in one toast. openClaims builds items instead: a lone
 * one is claimed directly, several go to a sheet where toggle and claimSelected work on the chosen
 * keys. Both ways claim strictly one after another and reload the welfare data once, after the
 * last claim. The rows are shared with the page, so a claim that marks its row also takes it off
 * the waiting lists.
 */
const say = textsOf('welfarePage')
const TOAST_MS = 2400

export interface ClaimableItem {
  key: string
  source: 'chest' | 'signin' | 'ladder' | 'task'
  name: string
  amount: number
  /** Not in gold eggs. */
  inAdCoins?: boolean
  /** In place of an amount that is not known yet. */
  amountText?: string
  canClaim: boolean
  /**
   * Resolves to the amount paid; claimItem takes 0 or less as a failure.
   */
  claim: () => Promise<number>
  claiming?: boolean
  done?: boolean
  claimed?: boolean
  error?: string
}

export interface ClaimResult {
  visible: boolean
  /** Gold eggs. */
  total: number
  rows: (Pick<ClaimableItem, 'key' | 'name' | 'amount' | 'inAdCoins'> & { error: string })[]
  hasFailed: boolean
}

interface Waiting {
  summary: WelfareSummary
  rewards: Ref<SigninRewardRow[]>
  claimableTasks: Ref<TaskCard[]>
}
interface Hooks extends Pick<ClaimHooks, 'tapCue' | 'coinCue' | 'reloadWelfare'> {
  fly: (origin: string) => unknown
}

const toast = (title: string, done = false, duration = 2000) => showToast(title, { done, duration })

export function useClaimRun(claims: Claims, { summary, rewards, claimableTasks }: Waiting, page: Hooks) {
  const isClaimingAll = ref(false)
  const isClaiming = ref(false)
  const isSheetOpen = ref(false)
  const sheet = ref<ClaimableItem[]>([])
  const selected = ref<string[]>([])
  const result = reactive<ClaimResult>({ visible: false, total: 0, rows: [], hasFailed: false })

  // These are functions so that each call reads the state of that moment: a row claimed a step
  // earlier is no longer in the list.
  const waiting = {
    chest: () => canOpenFree(summary.chest),
    signin: () => rewards.value.filter(({ can_claim }) => can_claim),
    ladder: () => summary.ladder.filter(({ can_claim }) => can_claim),
    tasks: () => claimableTasks.value.filter(({ status }) => status === 'claimable'),
  }
  /** The chest calls for itself, and is no reward that waits before it is open. */
  const waitingCount = computed(() => waiting.signin().length + waiting.ladder().length + waiting.tasks().length)

  async function claimAllRewards(): Promise<void> {
    if (isClaimingAll.value || !getAccessToken()) return
    isClaimingAll.value = true
    let [successes, attempts] = [0, 0]
    let firstError: unknown
    // Only the first failure is kept for the closing toast. Passing onError also stops
    // claimSigninReward from showing a toast of its own for each failed row.
    const options = { silent: true, reload: false, onError: (error: unknown) => void (firstError ??= error) }
    async function attempt(claim: () => Promise<unknown>) {
      attempts += 1
      if (await claim()) successes += 1
    }
    try {
      if (waiting.chest()) await attempt(() => claims.openChestFromSummary(false))
      // Success is read from the mark on the row and not from the amount, so a reward that was
      // accepted but paid 0 eggs still counts.
      for (const row of waiting.signin()) await attempt(() => claims.claimSigninReward(row, options).then(() => row.claimed))
      for (const row of waiting.ladder()) await attempt(() => claims.claimLadderRow(row, options))
      for (const card of waiting.tasks()) await attempt(() => claims.claimTaskReward(card, options))
      beside(page.reloadWelfare)
      if (successes) toast(say(waitingCount.value ? 'claimFailed' : 'allClaimed'), true)
      else toast(attempts ? reasonOr(firstError, say('claimFailed')) : say('noneClaimable'))
    } catch (error) {
      toast(reasonOr(error, say('claimFailed')))
      beside(page.reloadWelfare)
    } finally {
      // Released on every way out, or the button would stay locked after an error.
      isClaimingAll.value = false
    }
  }

  // The source is part of the key because the ids of different sources can be equal: step 3 of the
  // ladder is "ladder-3", a task with id 3 is "task-3".
  const itemOf = (
    source: ClaimableItem['source'],
    key: unknown,
    name: string,
    amount: number,
    claim: ClaimableItem['claim'],
  ): ClaimableItem => ({ key: `${source}-${key}`, source, name, amount, canClaim: true, claim })

  // A streak and a milestone may ask for the same number of days, so the sign-in key holds both
  // parts: 7 days without a milestone give "signin-7-c", with milestone 4 "signin-7-4".
  function buildClaimableItems(): ClaimableItem[] {
    const quiet = { silent: true, reload: false }
    return [
      ...(waiting.chest()
        ? [
            {
              ...itemOf('chest', 'free', say('sourceChest'), 0, () => claims.openChestFromSummary(false)),
              amountText: say('chestAmountUnknown'),
            },
          ]
        : []),
      ...waiting
        .signin()
        .map((row) =>
          itemOf(
            'signin',
            `${row.days}-${row.milestone_id || 'c'}`,
            say(row.milestone_id ? 'sourceSigninMilestone' : 'sourceSignin', { n: row.days }),
            row.points,
            () => claims.claimSigninReward(row, quiet),
          ),
        ),
      ...waiting
        .ladder()
        .map((row: LadderStep) =>
          itemOf('ladder', row.count, say('sourceLadder', { n: row.count }), row.reward_integral, () => claims.claimLadderRow(row, quiet)),
        ),
      ...waiting.tasks().map((card) => ({
        ...itemOf('task', recordIdOf(card) || card.id, card.title || say('sourceTask'), card.reward, () =>
          claims.claimTaskReward(card, quiet),
        ),
        inAdCoins: card.isAd,
      })),
    ]
  }

  // Does not reject: a failure is written on the item, so one bad reward cannot stop the run. The
  // item is changed in place, which is how an open sheet shows its progress.
  async function claimItem(item: ClaimableItem): Promise<number> {
    Object.assign(item, { error: '', claiming: true })
    let eggs = 0
    try {
      eggs = Number(await item.claim()) || 0
    } catch (error) {
      item.error = reasonOr(error, say('itemFailed'))
    }
    item.claiming = false
    if (eggs > 0) {
      Object.assign(item, { done: true, claimed: true, canClaim: false })
      page.coinCue()
      selected.value = selected.value.filter((key) => key !== item.key)
    } else {
      // Claims mostly report a failure by yielding 0 without throwing, so a general text is filled
      // in here; a reason set by the catch above stays.
      item.error ||= say('itemFailed')
    }
    return eggs
  }

  async function claimItemsInTurn(
    items: ClaimableItem[],
    { silentResult = false, originSelector = '.floating-claim-btn' } = {},
  ): Promise<void> {
    // A second tap during a run is ignored, as is an empty choice.
    if (isClaiming.value || !items.length) return
    isClaiming.value = true
    page.tapCue()
    const rows: ClaimResult['rows'] = []
    // Waits for each claim before the next begins, so the rows of the result stand in the order of
    // the items.
    for (const item of items) {
      const amount = await claimItem(item)
      rows.push({ key: item.key, name: item.name, amount, inAdCoins: item.inAdCoins, error: item.error ?? '' })
    }
    beside(page.reloadWelfare)
    isClaiming.value = false
    isSheetOpen.value = false
    // Ad coins are a different currency and stay out of the sum: 30 eggs and 20 ad coins give a
    // total of 30, while the rows list both.
    const total = rows.reduce((sum, { amount, inAdCoins }) => sum + (inAdCoins ? 0 : Math.max(0, amount)), 0)
    // The egg flies only for gold eggs; a run that brought nothing but ad coins has a total of 0.
    if (total > 0) page.fly(originSelector)
    Object.assign(result, { visible: !silentResult, total, rows, hasFailed: rows.some(({ amount }) => amount <= 0) })
    if (silentResult)
      toast(total > 0 ? say('autoClaimDone', { n: total }) : rows[0]?.error || t('taskDetailPage.adPointsClaimed'), false, TOAST_MS)
  }

  /** One reward is claimed at once; several are shown first. */
  async function openClaims(): Promise<void> {
    // A lone chest is opened without setting isClaiming, so its own flag has to be checked as
    // well.
    if (isClaiming.value || claims.isOpeningChest.value) return
    sheet.value = buildClaimableItems()
    selected.value = sheet.value.map(({ key }) => key)
    // Two names are enough to tell none, one and several apart. With an empty sheet both are
    // undefined and claimItemsInTurn returns at once. A lone chest takes its own way because it
    // has an opening animation and a popup.
    const [first, second] = sheet.value
    if (second) isSheetOpen.value = true
    else if (first?.source === 'chest') await claims.openChestFromSummary()
    else await claimItemsInTurn(sheet.value, { silentResult: true })
  }

  function toggle(key: string): void {
    selected.value = selected.value.includes(key) ? selected.value.filter((one) => one !== key) : [...selected.value, key]
  }
  // Filtering the sheet keeps its order, whatever order the keys were ticked in.
  const claimSelected = () => claimItemsInTurn(sheet.value.filter(({ key }) => selected.value.includes(key)))

  return {
    waitingCount,
    isClaimingAll,
    isClaiming,
    isSheetOpen,
    sheet,
    selected,
    result,
    claimAllRewards,
    buildClaimableItems,
    claimItemsInTurn,
    openClaims,
    toggle,
    claimSelected,
  }
}

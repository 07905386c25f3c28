/** Claiming one reward of the page. Each claim yields the gold eggs won, 0 when nothing came. */
import { ref } from 'vue'
import { isRefused } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import { bodyOf } from '@/api/helpers'
import { signinApi, type SigninResult } from '@/api/modules/signin'
import { requestSubscribeConsent, SUBSCRIBE_SCENES } from '@/api/modules/subscribe'
import { taskApi } from '@/api/modules/task'
import { welfareApi, type LadderStep } from '@/api/modules/welfare'
import type { Id } from '@/api/types'
import { newChestKey } from '@/components/welfare/useChest'
import { beside } from '@/composables/useAction'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { numberIn, numberOf, textOf, type Foreign } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { isRefusedWithin, isSignedAlready } from '@/subjects/tasks/signin'
import { recordIdOf, type TaskCard } from './card'
import type { SigninRewardRow } from './signin-rewards'
import type { useSigninPanel } from './useSigninPanel'
import { canOpenFree, type WelfareSummary } from './useWelfare'

/**
 * Holds the claims for the daily sign-in, streak rewards, the chest, ladder steps and tasks. Each
 * one checks that there is something to claim and that the member is logged in, sends the request,
 * then marks the shared row or card before any reload, so that the page and useClaimRun see the
 * change at once. Failures end inside the claim: callers get 0 and, where they pass onError, the
 * error. The options silent and reload let a run of many claims hold back popups and reloads.
 */
const say = textsOf('welfarePage')
const CHEST_OPENING_MS = 720

export interface ClaimOptions {
  /** No popup, and no way to the login page. */
  silent?: boolean
  /** Loads anew what the claim changed. */
  reload?: boolean
  /**
   * Gets the error of a failed claim. For a sign-in reward it replaces the toast of tellFailure;
   * ladder steps and tasks show no message without it.
   */
  onError?: (error: unknown) => void
}

/** What the page does around a claim. */
export interface ClaimHooks {
  popup: (title: string, amount: number, description?: string, inAdCoins?: boolean) => void
  tapCue: () => void
  coinCue: () => void
  reloadWelfare: () => Promise<unknown>
  reloadSummary: () => Promise<unknown>
  reloadEarnings: () => Promise<unknown>
  /** A task's reward was paid: other lists show the same task. */
  paid: (recordId: Id) => void
}

const toLogin = () => void openLogin()

/** For claims whose failures the request client leaves to the page. */
export function tellFailure(error: unknown): void {
  // The request client may have shown this error already; the check avoids a second toast.
  if (!isAlreadyTold(error)) showToast(reasonOr(error, say('claimFailed')))
}

export function useClaims(
  { signin, rewards, claimedDays, loadSigninPanel }: ReturnType<typeof useSigninPanel>,
  summary: WelfareSummary,
  page: ClaimHooks,
) {
  const isSigning = ref(false)
  const isOpeningChest = ref(false)

  /** Also once one has signed in: who stays on the page until midnight signs in for the new day. */
  async function signInToday(): Promise<void> {
    if (isSigning.value) return
    if (!getAccessToken()) return toLogin()
    isSigning.value = true
    try {
      const answer: Foreign<SigninResult> = { ...bodyOf(await signinApi.signIn()) }
      // An answer without a streak counts one day on from the panel: 4 becomes 5. A streak that
      // the answer does name is used, even if it is lower.
      const streak = answer.continuous_days === undefined ? signin.continuous_days + 1 : numberOf(answer.continuous_days)
      const title = say('signinSuccessTitle')
      const message = textOf(answer.message)
      const bonus = numberIn(answer, 'bonus_points', 'continuous_reward')
      // The next streak reward still to come, for the popup text. Daily and milestone rows are
      // passed over. With a streak of 5 and open rows for 3, 7 and 14 days in that order, it is 7.
      const target = rewards.value.find(
        ({ is_daily, milestone_id, claimed, days }) => !is_daily && !milestone_id && !claimed && days >= streak,
      )?.days
      // Written before the reload, so the panel shows the new day without waiting for it.
      Object.assign(signin, { has_signed_today: true, continuous_days: streak })
      page.coinCue()
      page.popup(
        title,
        numberOf(answer.points_earned, answer.total_integral, answer.today_reward),
        // The server may have more to say than that it is done.
        message.length > title.length
          ? message
          : bonus
            ? t('parts.signedBonus', { n: streak, eggs: bonus })
            : target
              ? say('signinSuccessDesc', { days: streak, current: streak, target })
              : t('parts.signedStreak', { n: streak }),
      )
      beside(page.reloadWelfare)
    } catch (error) {
      // Signed in elsewhere meanwhile: the panel shows it.
      if (isSignedAlready(error) && !signin.has_signed_today) signin.has_signed_today = true
      else tellFailure(error)
      beside(loadSigninPanel)
    } finally {
      isSigning.value = false
    }
  }

  async function claimSigninReward(
    row: SigninRewardRow | undefined,
    { silent, reload = true, onError }: ClaimOptions = {},
  ): Promise<number> {
    // Nothing is sent for a row already claimed or not yet reached, which also makes a second tap
    // on a claimed row harmless.
    if (!row?.can_claim) return 0
    if (!getAccessToken()) {
      toLogin()
      return 0
    }
    page.tapCue()
    try {
      const answer = bodyOf(
        await (row.milestone_id
          ? signinApi.claimMilestone({ milestone_id: row.milestone_id })
          : signinApi.claimContinuousReward({ days: row.days })),
      )
      // A refusal can come inside an answer that arrived normally. Throwing sends it through the
      // same catch as a failed request, before anything is marked as claimed.
      if (isRefusedWithin(answer)) throw new Error(answer.message)
      const eggs = numberOf(answer.points_awarded, answer.points, row.points)
      // The panel rebuilds its rows from kept answers, which may be older than this claim; without
      // this note the row would come back as claimable.
      claimedDays.add(row.days)
      Object.assign(row, { claimed: true, can_claim: false })
      page.coinCue()
      if (!silent) page.popup(say('signinTitle'), eggs)
      if (reload) beside(page.reloadWelfare)
      return eggs
    } catch (error) {
      ;(onError ?? tellFailure)(error)
      // Read again after every failure, even with reload off, since the row may no longer match
      // what the server holds.
      beside(loadSigninPanel)
      return 0
    }
  }

  /** As one of many claims it shows nothing by itself, and reads nothing: the others' marks would go. */
  async function openChestFromSummary(animate = true): Promise<number> {
    const { chest } = summary
    if (!getAccessToken()) {
      toLogin()
      return 0
    }
    // Tells the member only when the chest was opened today; in other cases it yields 0 without a
    // word.
    if (!canOpenFree(chest)) {
      if (chest.opened_today) showToast(say('chestOpened'))
      return 0
    }
    isOpeningChest.value = true
    try {
      const { reward_integral, next_open_at } = bodyOf(await welfareApi.openChest(newChestKey()))
      const eggs = numberOf(reward_integral)
      page.coinCue()
      // Closes the chest locally, so canOpenFree sees the new state before a reload. An answer
      // without a next time keeps the old one.
      Object.assign(chest, { can_open: false, opened_today: true, next_open_at: next_open_at ?? chest.next_open_at })
      if (animate) {
        beside(page.reloadSummary)
        // The popup waits 720 ms while the chest opens. isOpeningChest stays true for that time,
        // so openClaims cannot start in between.
        await new Promise((resolve) => setTimeout(resolve, CHEST_OPENING_MS))
        page.popup(say('chestSuccess'), eggs)
      }
      return eggs
    } catch {
      // No message is shown for a failed opening; the 0 is all the caller learns.
      if (animate) beside(page.reloadSummary)
      return 0
    } finally {
      isOpeningChest.value = false
    }
  }

  async function claimLadderRow(row: LadderStep | undefined, { silent, reload = true, onError }: ClaimOptions = {}): Promise<number> {
    if (!row?.can_claim) return 0
    if (!getAccessToken()) {
      if (!silent) toLogin()
      return 0
    }
    try {
      const { reward_integral } = bodyOf(await welfareApi.claimLadderReward(row.count))
      // The amount in the answer comes first, the one on the row stands in for it.
      const eggs = numberOf(reward_integral, row.reward_integral)
      Object.assign(row, { claimed: true, can_claim: false })
      page.coinCue()
      if (!silent) page.popup(say('ladderTitle'), eggs)
      if (reload) beside(() => Promise.all([page.reloadSummary(), page.reloadEarnings()]))
      return eggs
    } catch (error) {
      onError?.(error)
      if (reload) beside(page.reloadSummary)
      return 0
    }
  }

  async function claimTaskReward(card: TaskCard | undefined, { silent, reload = true, onError }: ClaimOptions = {}): Promise<number> {
    if (card?.status !== 'claimable') return 0
    // Asked before the login check and the claim itself; a refusal or an error here does not hold
    // up the reward.
    if (!silent) await requestSubscribeConsent(SUBSCRIBE_SCENES.TASK_SUBMIT).catch(() => {})
    if (!getAccessToken()) {
      if (!silent) toLogin()
      return 0
    }
    page.tapCue()
    // The claim is made with the id of the member's record, not that of the task. Without one no
    // request is sent, and only onError hears of it.
    const recordId = recordIdOf(card)
    if (!recordId) {
      onError?.(new Error(t('taskDetailPage.claimRecordMissing')))
      return 0
    }
    try {
      await taskApi.claimReward(recordId)
      page.coinCue()
      if (!silent) page.popup(t('taskPage.claimNow'), card.reward, '', card.isAd)
      card.status = 'completed'
      page.paid(recordId)
      if (reload) beside(page.reloadEarnings)
      // The request's answer is not read: the amount is the one the card already showed.
      return card.reward
    } catch (error) {
      onError?.(error)
      // Taken on another screen: there is nothing left to claim here.
      if (isRefused(error, TASK_REFUSED.rewardClaimed)) {
        // The card is closed and the other lists are told just as after a payment, yet the result
        // is 0 because this call won nothing.
        card.status = 'completed'
        page.paid(recordId)
      }
      return 0
    }
  }

  return { isSigning, isOpeningChest, signInToday, claimSigninReward, openChestFromSummary, claimLadderRow, claimTaskReward }
}

export type Claims = ReturnType<typeof useClaims>

/** Who is logged in, and the member's figures that several pages show. */
import { defineStore } from 'pinia'
import { computed, ref, toRaw } from 'vue'
import { answered, bodyOf, extractList } from '@/api/helpers'
import { signinApi } from '@/api/modules/signin'
import type { SessionBundle, UserInfo } from '@/api/modules/session'
import { requestProfile, userApi, type ExpUnlockItem, type GrowthPanel, type UserProfile } from '@/api/modules/user'
import type { Id } from '@/api/types'
import {
  clearSession,
  getAccessToken,
  getStoredUserInfo,
  onSessionCleared,
  saveSession,
  setMemoryToken,
  updateStoredUserInfo,
} from '@/utils/auth'
import { accountOf } from '@/subjects/eggs/account'
import { recordOf, withoutNulls } from '@/utils/fields'
import { t, textsOf, sayIfKnown } from '@/utils/i18n'
import { dropInviteCode } from '@/subjects/members/invite'
import { loadLazyModule } from '@/utils/lazy-modules'
import { logger } from '@/utils/log'
import { reasonOr } from '@/utils/request'
import { onDoubt } from '@/utils/request/changes'
import { sayUnsaid } from '@/utils/request/failure-words'
import { inTime } from '@/utils/within'
import { reportPendingChannelScan } from './channel-scan'

const say = textsOf('member')
const PROFILE_TIMEOUT = 6000

/**
 * A new object on every call, so that a reset or a merge cannot share the `tags` array with an
 * earlier member. The types of these defaults matter too: `merge` looks at whether the known value
 * is a number to decide if an empty change may replace it.
 */
const emptyUserInfo = (): UserInfo => ({
  id: undefined,
  nickname: '',
  avatar: '',
  phone: '',
  gender: 0,
  birthday: '',
  signature: '',
  email: '',
  user_level: 1,
  level_name: '',
  level_info: undefined,
  points: 0,
  total_points: 0,
  signed_days: 0,
  total_days: 0,
  last_sign_date: '',
  available_integral: 0,
  frozen_integral: 0,
  total_integral: 0,
  followers_count: 0,
  exp: 0,
  growth_value: 0,
  tags: [],
  created_at: '',
})

/** What a server leaves out or empty has the form that pages expect. */
function filled(member: object | null = {}): UserInfo {
  // The later spread wins: what the member brings replaces a default, and a field that is missing
  // keeps it.
  const knownMember: UserInfo = { ...emptyUserInfo(), ...withoutNulls({ ...member }) }
  const { id, user_id, credit_score } = knownMember as Pick<UserInfo, 'id'> & Pick<UserProfile, 'credit_score'> & { user_id?: number }
  // An `id` that is missing or 0 gives way to `user_id`. A bare score such as 650 becomes `{
  // credit_score: 650 }`, the form the computed scores below read; an object passes as it is, so
  // running a merged member through here again changes nothing.
  return { ...knownMember, id: id || user_id, credit_score: typeof credit_score === 'number' ? { credit_score } : credit_score }
}

interface UnlockedItem {
  id: number
  name: string
}

/** The request client has told the member; the log keeps which step it was, and the caller decides. `unsaid` as in `useAction`. */
async function logged<T>(words: string, run: () => Promise<T>, unsaid?: Parameters<typeof t>[0]): Promise<T> {
  try {
    return await run()
  } catch (error) {
    logger.error(words, error)
    // Only callers that pass a text key add words here; the others leave it at the log.
    if (unsaid) sayUnsaid(error, t(unsaid))
    // Thrown again so that `login` and the like still reject; a caller that prefers a fallback
    // value adds its own `catch`.
    throw error
  }
}

/** Quiet: the login stands without it. */
const askProfile = () => requestProfile({ silent401: true, silentFail: true, timeout: PROFILE_TIMEOUT })

/**
 * `Number` turns a missing id into NaN, and NaN > 0 is false; '12' and 12 both pass, 0 does not.
 */
const isPositive = (id: unknown) => Number(id) > 0

export const useUserStore = defineStore('user', () => {
  const userInfo = ref(emptyUserInfo())
  const token = ref('')
  const isLogin = ref(false)
  const featureFlags = ref<Record<string, unknown>>({})
  const userInfoLoading = ref(false)
  const unlockItems = ref<ExpUnlockItem[]>([])
  const userUnlockedItems = ref<UnlockedItem[]>([])

  // Both are required: the flag without a token, or a token that is not yet accepted, does not
  // count as logged in.
  const isLoggedIn = computed(() => isLogin.value && !!token.value)
  // The server's name for the level wins. Without one, level 3 is looked up as `member.level3`,
  // with the general level text for 3 handed along.
  const userLevelText = computed(() => {
    const { level_name, user_level: n } = userInfo.value
    return level_name || sayIfKnown(`member.level${n}`, say('level', { n }))
  })
  // The same computed value under a second name, so the two cannot differ.
  const levelName = userLevelText
  const integralBalance = computed(() => userInfo.value.available_integral || 0)
  const growthValue = computed(() => userInfo.value.growth_value || 0)
  const exp = computed(() => Number(userInfo.value.exp) || 0)
  const creditScore = computed(() => userInfo.value.credit_score?.credit_score ?? 0)
  // A missing score shows '-' here but counts as 0 in `creditScore`; a real 0 shows '0'.
  const creditScoreText = computed(() => String(userInfo.value.credit_score?.credit_score ?? '-'))
  const creditLevelText = computed(() => userInfo.value.credit_score?.level_text ?? '')
  // Strictly `true`: a flag that comes as 1 or 'true', or does not come, is off.
  const isFeatureEnabled = (name: string) => featureFlags.value[name] === true

  /** A text that comes empty was cleared. A figure that comes empty says nothing of it. */
  function merge(changes: object = {}): void {
    // The plain object beneath the reactive one, so that the spread below copies raw values.
    const knownMember = toRaw(userInfo.value) as UserInfo & Record<string, unknown>
    // Null and undefined both count as empty, while 0 and '' are values. With `exp` 120 known, `{
    // exp: null }` is dropped and 120 stays; `{ nickname: null }` passes, because the known
    // nickname is no number.
    const toldFields = Object.entries(changes).filter(
      ([name, value]) => (value ?? undefined) !== undefined || typeof knownMember[name] !== 'number',
    )
    // The whole object is replaced. Fields that the changes do not name come from the known
    // member, so a partial answer loses nothing.
    userInfo.value = filled({ ...knownMember, ...Object.fromEntries(toldFields) })
  }

  function reset(): void {
    token.value = ''
    isLogin.value = false
    userInfo.value = emptyUserInfo()
    featureFlags.value = {}
    unlockItems.value = []
    userUnlockedItems.value = []
  }
  // However a session ends, nothing of the member stays on the screen.
  onSessionCleared(reset)

  // Restores the login from storage without asking the server. `isLogin` is set last, so a failure
  // while the stored member is read never leaves a half-restored login: the catch resets
  // everything.
  function init(): void {
    try {
      const stored = getAccessToken()
      // The store may hold an earlier state when this runs again, hence a reset and not a bare
      // return.
      if (!stored) return reset()
      token.value = stored
      setMemoryToken(stored)
      userInfo.value = filled(getStoredUserInfo())
      isLogin.value = true
    } catch (error) {
      logger.error('用户store初始化过程中发生错误:', error)
      reset()
    }
  }

  /** The session must belong to the member whom the server now names. */
  async function checkIdentity(issued: string, namedUser?: Partial<UserInfo>): Promise<void> {
    // A failed or slow profile request becomes undefined and ends the check quietly: only a proven
    // mismatch undoes a login.
    const profile = await askProfile().catch(() => undefined)
    // A late answer may meet the next member's session.
    if (!profile?.id || token.value !== issued) return
    // Compared only when both sides name a usable id; a bundle without one is taken at the
    // profile's word. `Number` lets '12' equal 12.
    if (isPositive(namedUser?.id) && isPositive(profile.id) && Number(namedUser!.id) !== Number(profile.id)) {
      // Cleared before the throw, so the session just saved is gone by the time `login` rejects.
      clearSession()
      throw new Error(say('otherMember'))
    }
    // Merged first, then stored, so that the device keeps the combined member and not the bare
    // profile.
    merge(profile)
    updateStoredUserInfo(toRaw(userInfo.value))
  }

  // Replaces the session in storage, in memory and in this store, then waits for the identity
  // check. It resolves with the bundle, and rejects when the token is missing or the profile names
  // someone else.
  const login = (bundle: SessionBundle) =>
    logged('登录过程发生错误:', async () => {
      // Checked before anything is cleared, so a bundle without a token leaves the present session
      // alone.
      if (!bundle.token) throw new Error(say('badCredential'))
      const namedUser = bundle.user ?? bundle.user_info
      const member = filled(namedUser)
      // This must come before the new values are set: clearing a session runs `reset`, which would
      // wipe the new token and member.
      clearSession()
      saveSession(bundle.token, member, bundle.expires_in, bundle.refresh_token)
      if (bundle.is_new_user) dropInviteCode()
      setMemoryToken(bundle.token)
      token.value = bundle.token
      userInfo.value = member
      isLogin.value = true
      // Not awaited: it catches the failure of its own request, so the login neither waits for it
      // nor fails with it.
      reportPendingChannelScan()
      // Awaited, so that a caller moves on only after the check. `PROFILE_TIMEOUT` bounds the
      // request behind it.
      await checkIdentity(bundle.token, namedUser)
      return bundle
    })

  /** Only on this device: a page that wants the server to know tells it first. */
  async function logout(): Promise<void> {
    try {
      // Runs before the session is cleared. Both optional calls matter: the module may be absent,
      // or may not offer the function.
      await loadLazyModule<{ unbindAppPush: () => unknown }>('push')?.unbindAppPush?.()
    } catch {
      /* the device may be unbound already */
    }
    clearSession({ isByChoice: true })
    // After the clearing, since `reset` empties `level_name`; `userLevelText` then shows this word
    // in place of a level looked up by number.
    merge({ level_name: say('ordinary') })
  }

  // A condition that fails spreads nothing, so absent figures stay as they are. The tests against
  // undefined let a balance of 0 through. A level without either name keeps the name already
  // shown.
  function showGrowth({ integral_balance, growth_value, level_info, credit_score, exp: earned, brand_member }: GrowthPanel): void {
    merge({
      ...(integral_balance !== undefined && { available_integral: integral_balance }),
      ...(growth_value !== undefined && { growth_value }),
      ...(level_info && { level_info, level_name: level_info.level_name || level_info.name || userInfo.value.level_name }),
      ...(credit_score && { credit_score }),
      ...(earned !== undefined && { exp: earned }),
      ...(brand_member ? { brand_member } : {}),
    })
  }

  /** Whether the server has answered. */
  async function fetchGrowthPanel(): Promise<boolean> {
    // While one request is under way a second call returns false at once, without asking; false
    // therefore does not prove a failure.
    if (userInfoLoading.value) return false
    userInfoLoading.value = true
    const isThere = await logged(
      '获取成长面板数据失败:',
      async () => {
        // A late answer is shown all the same, but holds up no other try.
        await inTime(userApi.getGrowthPanel().then((answer) => showGrowth(bodyOf(answer) as GrowthPanel)))
        // Reached only when the answer came in time and has been shown; a rejection skips it and
        // ends as false.
        return true
      },
      'member.panelFailed',
    ).catch(() => false)
    // The `catch` above turns a rejection into false, so this line runs after a failure too.
    // Otherwise the guard at the top would refuse every later try.
    userInfoLoading.value = false
    return isThere
  }

  async function fetchFeatureFlags(): Promise<void> {
    // A failure gives an empty record, which turns all features off instead of keeping the former
    // flags.
    featureFlags.value = recordOf(await logged('获取灰度功能列表失败:', userApi.getFeatureFlags, 'member.flagsFailed').catch(() => ({})))
  }

  const updateUserInfo = (changes: Partial<UserProfile>) =>
    logged('更新用户信息失败:', async () => {
      const answer = await userApi.updateUserInfo(changes)
      // The answer is spread last: where the server returns another value than was sent, its value
      // stands.
      merge({ ...changes, ...answer })
      updateStoredUserInfo(toRaw(userInfo.value))
      return answer
    })

  const getUserProfile = () =>
    logged('获取用户资料失败:', async () => {
      const profile = await userApi.getUserInfo()
      merge(profile)
      // Shared links carry the invite code that is stored.
      updateStoredUserInfo(toRaw(userInfo.value))
      return profile
    })

  const getIntegralBalance = () =>
    logged('获取金蛋余额失败:', async () => {
      const answer = await userApi.getUserBalance()
      // Missing figures become 0 here, and 0 is a value to `merge`, so it overwrites the known
      // one. A total of '350' is stored as 350.
      merge({
        available_integral: accountOf(answer).balance ?? 0,
        total_integral: Number(bodyOf(answer).total_integral) || 0,
      })
      return answer
    })

  // Without a login nothing is asked. The failure is swallowed because `logged` has written it
  // down and this callback has no use for it.
  onDoubt(() => isLoggedIn.value && getIntegralBalance().catch(() => {}))

  const signIn = () =>
    logged('签到失败:', async () => {
      const answer = await signinApi.signIn()
      const { today_integral } = bodyOf(answer)
      // Points of 40 and a reward of 5 give 45 without another request. `available_integral` is
      // left for `getIntegralBalance`.
      if (today_integral) merge({ points: userInfo.value.points + today_integral })
      return answer
    })

  function updateBalance(amount: number): void {
    // Turns away 0, NaN and anything that is not a number. Negative amounts pass: -30 takes points
    // from 100 to 70 and a balance of 80 to 50. Only the store changes; the server is not asked.
    if (typeof amount !== 'number' || !amount) return
    const { points, available_integral } = userInfo.value
    merge({ points: points + amount, ...(typeof available_integral === 'number' && { available_integral: available_integral + amount }) })
  }

  const fetchExpSummary = () =>
    logged('获取经验值摘要失败:', async () => {
      const answer = await userApi.getExpSummary()
      const { current_exp } = bodyOf(answer)
      // An experience of 0 is a real answer, so only undefined is passed over.
      if (current_exp !== undefined) merge({ exp: current_exp })
      return answer
    })

  const fetchExpLog = () => logged('获取经验值日志失败:', userApi.getExpLog)

  async function fetchUnlockItems() {
    const answer = await answered(logged('获取可解锁功能列表失败:', userApi.getExpUnlockItems, 'member.unlocksFailed'))
    unlockItems.value = extractList<ExpUnlockItem>(answer)
    return answer
  }

  async function fetchUserUnlockedItems() {
    // The failure ends here: callers get undefined, not a rejection.
    const answer = await logged('获取已解锁功能列表失败:', userApi.getExpUserUnlockedItems, 'member.unlockedFailed').catch(() => undefined)
    userUnlockedItems.value = extractList<UnlockedItem>(answer)
    return answer
  }

  // A failed request becomes `success: false` with a message to show, so callers read the result
  // and need no `catch` for it.
  async function doUnlock(itemId: Id): Promise<{ success: boolean; message: string }> {
    try {
      // The empty object lets an answer without a body be taken apart; the message then comes from
      // the texts.
      const { message } = (await logged('经验值解锁失败:', () => userApi.unlockExpItem({ item_id: itemId }))) ?? {}
      // Refreshes `exp` after the unlock. It is not awaited, and its failure must not turn a
      // successful unlock into a failed one.
      fetchExpSummary().catch(() => {})
      return { success: true, message: message || say('unlocked') }
    } catch (error) {
      return { success: false, message: reasonOr(error, say('unlockFailed')) }
    }
  }

  return {
    userInfo,
    token,
    isLogin,
    featureFlags,
    userInfoLoading,
    unlockItems,
    userUnlockedItems,
    isLoggedIn,
    userLevelText,
    levelName,
    integralBalance,
    growthValue,
    exp,
    creditScore,
    creditScoreText,
    creditLevelText,
    isFeatureEnabled,
    init,
    login,
    logout,
    fetchGrowthPanel,
    fetchFeatureFlags,
    updateUserInfo,
    getUserProfile,
    getIntegralBalance,
    signIn,
    updateBalance,
    fetchExpSummary,
    fetchExpLog,
    fetchUnlockItems,
    fetchUserUnlockedItems,
    doUnlock,
  }
})

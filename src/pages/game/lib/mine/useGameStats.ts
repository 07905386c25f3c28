/** A member's record card: six answers, each of which fills its own part of the page and leaves it alone when it fails. */
import { computed, ref, shallowRef, type Ref } from 'vue'
import { bodyOf } from '@/api/helpers'
import { gameApi, type HallStats, type GameStats } from '@/api/modules/game'
import { levelApi, type UserLevelRecord } from '@/api/modules/level'
import { signinApi } from '@/api/modules/signin'
import { useLoadTimeout } from '@/composables/useLoadTimeout'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { streakIn } from '@/subjects/tasks/signin'
import { getAccessToken } from '@/utils/auth'
import { figureIn, isBlank, type Foreign } from '@/utils/fields'
import { within } from '@/utils/within'
import { achievementsIn, categoryShares, hallStatsOf, listedGames, memberStatsOf, type Achievement, type ListedGame } from './stats'

/**
 * In milliseconds, for each request by itself: a slow one loses its own part and not the others.
 */
const PATIENCE = 7000

export function useGameStats() {
  const member = shallowRef<Foreign<GameStats>>()
  const games = shallowRef<ListedGame[]>([])
  const hall = shallowRef<HallStats>()
  // Nothing until they are known.
  const achievements = shallowRef<Achievement[]>()
  const streak = ref<number>()
  const level = shallowRef<UserLevelRecord>()
  // Goes false when every request has ended or when the timer runs out, whichever is first. After
  // a timeout the requests go on, and their parts may still fill.
  const isLoading = ref(true)
  const hasFailed = ref(false)
  const { arm, clear } = useLoadTimeout({
    onTimeout: () => {
      isLoading.value = false
    },
  })

  /** Whether an answer came in time. One that says nothing leaves what was known. */
  async function take<T extends object | null | undefined, Part>(
    part: Ref<Part>,
    answer: Promise<T>,
    read: (answer: NonNullable<T>) => Part,
  ): Promise<boolean> {
    // An answer of null becomes an empty object, which is truthy, so it counts as having come.
    // Otherwise a member without data would look like a failed request.
    const came = await within(
      PATIENCE,
      answer.then((found) => found ?? ({} as NonNullable<T>)),
    )
    // A blank answer is read only into a part that is still undefined, to settle it. A part that
    // begins as an empty list waits for an answer that says something.
    if (came && (part.value === undefined || !isBlank(came))) part.value = read(came)
    return !!came
  }

  async function load(): Promise<void> {
    isLoading.value = true
    hasFailed.value = false
    arm()
    const isMember = !!getAccessToken()
    // A guest sends only the first two requests, so nothing below would replace what an earlier
    // member left on the page.
    if (!isMember) forget()
    const came = await Promise.all([
      take(games, gameApi.getGameTasks(), listedGames),
      take(hall, gameApi.getGameHallStats(), hallStatsOf),
      ...(isMember
        ? [
            take(member, gameApi.getUserStats(), memberStatsOf),
            take(achievements, gameApi.getMyAchievements(), achievementsIn),
            take(streak, signinApi.getSignInStatus(), (answer) => streakIn(bodyOf(answer))),
            take(level, levelApi.getUserLevelSilent(), (answer) => {
              // A level with neither name nor value counts as unknown. Value is compared with
              // undefined, so that level 0 still passes.
              const state = bodyOf(answer) as UserLevelRecord
              const { name, value } = state.current_level ?? {}
              return name || value !== undefined ? state : undefined
            }),
          ]
        : []),
    ])
    clear()
    isLoading.value = false
    // One answer is enough for the page to stand: of two for a guest, of six for a member.
    hasFailed.value = !came.some(Boolean)
    // Thrown last, when the flags are set and the timer is cleared, so the caller learns of the
    // failure and the page already shows it.
    if (hasFailed.value) throw new Error('No answer about the games of this member')
  }

  /** Of the member who has left. */
  function forget(): void {
    // Achievements become an empty list, not undefined: a guest has none, while undefined would
    // mean that they are still to come.
    member.value = undefined
    level.value = undefined
    achievements.value = []
    streak.value = undefined
  }
  const { refresh } = useRefreshOnShow(load)

  const figures = computed(() => ({
    nickname: String(member.value?.nickname ?? ''),
    games: figureIn(member.value, 'total_games'),
    points: figureIn(member.value, 'total_points_earned', 'total_gain', 'totalEarned', 'points_earned'),
    days: streak.value,
  }))
  const categories = computed(() => categoryShares(games.value, hall.value ?? {}))

  /** Before that nobody knows which of them the member has tried. */
  const isCounted = computed(() => !!hall.value)

  return { isCounted, figures, level, achievements, categories, isLoading, hasFailed, refresh }
}

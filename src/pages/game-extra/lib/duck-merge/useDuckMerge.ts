/** A round in the merging pool: its price, the finger that aims and drops, and what is heard and seen when eggs merge. */
import { computed, ref, watch } from 'vue'
import { loadBrandPhotos } from '@/composables/brand-photos'
import { readGameEntry } from '@/composables/game-entry'
import { useCanvasRound } from '@/composables/useCanvasRound'
import { readGameViewport } from '@/composables/useGameSafeArea'
import type { Point } from '@/composables/usePointer'
import { useRecord } from '@/composables/useRecord'
import { mergePoints, mergeReward } from '@/game-kit/rules/egg-merge'
import { seededRandom } from '@/game-kit/rules/random'
import { playCoinCue, playTapCue } from '@/game-kit/sound'
import { countIn, figureIn } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { readStorageSafe } from '@/utils/storage'
import { dressEggs, drawMerge, PLAIN_EGGS, poolOn, shardOf, type MergeRun } from './draw'
import { ROUND_SECONDS, tierOf } from './levels'
import { dropEgg, openPool, stepPool, type MergeEgg } from './rules'
import './texts'

const GAME = 'duck_merge'
/** The seed of what is seen before a round. */
const PREVIEW = 1
/** Where the hall's list names neither: gold eggs for a round, and rounds a day without a price. */
export const USUAL_COST = 10
const USUAL_FREE = 2

export function useDuckMerge() {
  const { bottomInset } = readGameViewport()
  let eggs = PLAIN_EGGS
  /** Rounds without a price that are left, as the last start told. */
  const freeLeft = ref<number>()

  const game = useCanvasRound(GAME, {
    levels: [{ id: 'usual' }],
    noCanvas: 'duckMergePage.noCanvas',
    every: 1 / 60,
    deal(_, seed): MergeRun {
      const random = seededRandom(seed, 1)
      return { round: openPool(random), random, isPreview: seed === PREVIEW }
    },
    opened: (answer) => void (freeLeft.value = figureIn(answer, 'free_left') ?? freeLeft.value),
    look: ({ round: { score, highestTier, secondsLeft }, over }) => ({ score, highestTier, left: Math.ceil(secondsLeft), over }),
    figures: ({ round: { score, highestTier, secondsLeft } }) => ({
      game_type: GAME,
      score,
      highest_tier: highestTier,
      duration: Math.round(ROUND_SECONDS - secondsLeft),
      events: score,
    }),
    expected: ({ highest_tier }) => mergeReward(highest_tier),
    step,
    draw: (stage, run, ahead) => drawMerge(stage, run, ahead, eggs),
    touch: { start: aim, move: aim, end: drop, cancel() {} },
  })
  const pool = () => poolOn(game.size, bottomInset)

  function aim({ x }: Point) {
    game.state.round.aim = x
  }

  function drop() {
    const { round, random } = game.state
    if (dropEgg(round, pool(), random)) playTapCue()
  }

  function step(run: MergeRun, seconds: number) {
    const { merged, isHighest, over } = stepPool(run.round, pool(), seconds)
    merged.forEach(showMerged)
    if (merged.length) playCoinCue()
    if (isHighest) showHighest(merged.at(-1)!)
    if (!over) return
    run.over = over
    game.end(over === 'time' && run.round.highestTier >= 3 ? 'win' : 'lose')
  }

  function showMerged({ x, y, r, tier }: MergeEgg) {
    game.effects.sparks(x, y, { count: Math.min(18, 6 + 2 * tier), speed: 90 + 12 * tier })
    game.effects.words(x, y - r, `+${mergePoints(tier)}`, { size: 16 + 2 * tier })
    // The old shells fly off in pieces.
    const piece = shardOf(tier - 1)
    for (let i = Math.min(8, tier + 2); i; i--) {
      const [angle, speed, turn] = [2.4 * (Math.random() - 0.5), 90 + 150 * Math.random(), 6 * (Math.random() - 0.5)]
      game.effects.add(0.55 + 0.3 * Math.random(), (context, age, share) => {
        context.globalAlpha = 0.9 * (1 - share)
        const [left, top] = [x + Math.sin(angle) * speed * age, y - Math.cos(angle) * speed * age + game.size.H * age ** 2]
        piece(context, left, top, r * 0.22, turn * age)
      })
    }
  }

  function showHighest({ x, y, r, tier }: MergeEgg) {
    game.effects.ring(x, y)
    if (tier > 2) game.effects.words(x, y - r - 30, t(tierOf(tier).name), { size: 24 })
  }

  // ── what it costs ──
  const offer = useRecord(() => readGameEntry(GAME))
  /** What the next round costs and the ones after the free ones; nothing while that is not known. */
  const price = computed(() => {
    const entry = offer.record.value
    if (!entry && offer.state.value !== 'missing') return undefined
    const later = entry?.is_day_full ? 0 : countIn(entry, 'points_cost', 'cost_points', 'cost') || USUAL_COST
    const free = figureIn(entry, 'free_left') ?? freeLeft.value ?? figureIn(entry, 'daily_free_times') ?? USUAL_FREE
    return { cost: free ? 0 : later, later, free }
  })
  const rewardState = () => game.reward.value.rewardState
  watch([game.busy, rewardState], ([isBusy]) => isBusy || void offer.reload())

  async function open() {
    void offer.open()
    // Whoever came from a brand's hall finds its products on the eggs.
    const brand_id = String(readStorageSafe<unknown>('game_brand_id', ''))
    eggs = await dressEggs(await loadBrandPhotos(GAME, { brand_id }))
    if (game.isBefore.value) game.redeal()
  }

  return Object.assign(game, { price, open })
}

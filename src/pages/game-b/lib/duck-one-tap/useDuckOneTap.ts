/** Rounds of one tap: what a tap does, what is seen, heard and said of it, and what is sent. */
import { useCanvasRound } from '@/composables/useCanvasRound'
import { playCoinCue, playErrorCue, playTapCue, playWinCue } from '@/game-kit/sound'
import { t } from '@/utils/i18n'
import { ONE_TAP_LEVELS, ONE_TAP_MOST } from './levels'
import { createOneTapRun, rowOf, standOf, stepOneTapRun, summarizeOneTap, tapOneTapLevel, type OneTapEvent } from './rules'
import { CRESTS, SCENES } from './scenes'
import { drawProgress, drawSky, viewOf, type OneTapScene } from './stage'

/** So long a level's name is read before it begins, and when it is played again. */
const [NEW, AGAIN] = [2, 1.1]
/** The hit that wins a level is seen to its end. */
const LAST_HIT = 0.7
const FLASH_SECONDS = 0.45

export function useDuckOneTap() {
  const game = useCanvasRound('duck_one_tap', {
    levels: [{ id: 'all' }],
    patience: 7000,
    every: 1 / 30,
    bestAt: 'duck_one_tap_best_record',
    deal: (_, seed): OneTapScene => ({ run: createOneTapRun(seed), hits: [], since: 0, waits: NEW, again: false }),
    opening: () => ({
      mode: 'solo',
      level_count: ONE_TAP_LEVELS.length,
      max_score: ONE_TAP_MOST,
      input_modes: ['tap'],
      wager: 0,
      player_settlement: false,
    }),
    figures({ run }: OneTapScene) {
      // Whoever goes while the winning hit is still seen has won the level.
      if (run.level.status === 'won') stepOneTapRun(run, 0)
      return { ...summarizeOneTap(run), exit_reason: 'cleared_all', wager: 0, player_settlement: false, cash_settlement: false }
    },
    look: ({ run, waits, again }: OneTapScene) => {
      const { level, cleared_levels, attempts } = run
      const { duration, labelKey, hintKey, icon, max_misses } = rowOf(level)
      return {
        ...standOf(run),
        left: Math.ceil(Math.max(0, duration - level.elapsed)),
        number: level.level_index + 1,
        name: labelKey,
        hint: hintKey,
        icon,
        lives: max_misses - level.miss_count,
        allLives: max_misses,
        cleared: cleared_levels,
        attempts,
        isNext: waits > 0,
        again,
      }
    },
    step(scene: OneTapScene, seconds) {
      scene.since += seconds
      if (scene.waits > 0) {
        scene.waits -= seconds
        return
      }
      if (scene.run.level.status === 'won' && scene.since < LAST_HIT) return
      for (const event of stepOneTapRun(scene.run, seconds)) tell(event, scene)
      if (scene.run.status === 'over') game.end('win')
    },
    draw({ ctx, W, H }, scene: OneTapScene, ahead) {
      const isBefore = game.isBefore.value
      const view = viewOf(scene, W, H, ahead, isBefore)
      drawSky(ctx, view, CRESTS[view.row.id])
      ctx.save()
      // The card before a round covers the place where the duck runs.
      if (isBefore) ctx.translate(0, -0.19 * H)
      SCENES[view.row.id]!(ctx, view)
      ctx.restore()
      if (!isBefore) drawProgress(ctx, view, scene.run)
    },
    // Two thumbs take turns.
    fingers: 2,
    touch: {
      start() {
        const scene = game.state
        if (scene.waits <= 0) for (const event of tapOneTapLevel(scene.run.level)) tell(event, scene)
      },
    },
    onLeave: (figures, how) =>
      figures.cleared_levels < figures.total_levels ? { ...figures, result: 'lose', exit_reason: how } : { ...figures, result: 'win' },
  })

  function tell(event: OneTapEvent, scene: OneTapScene) {
    const { W, H } = game.size
    /** Below the count of hits, wherever that stands. */
    const [x, y] = [W / 2, (240 * W) / 375]
    const begin = (again: boolean) => {
      Object.assign(scene, { hits: [], since: 0, waits: again ? AGAIN : NEW, again })
      game.show()
    }
    switch (event.type) {
      case 'hit':
        scene.hits.push(true)
        scene.since = 0
        game.effects.words(x, y, event.grade === 'perfect' ? t('duckOneTapPage.perfect') : `+${event.score}`)
        return event.grade === 'perfect' ? playCoinCue() : playTapCue()
      case 'miss':
        scene.hits.push(false)
        scene.since = 0
        game.effects.add(FLASH_SECONDS, (pen, _, share) => {
          pen.globalAlpha = 0.28 * (1 - share)
          pen.fillStyle = '#F05D5E'
          pen.fillRect(-10, -10, W + 20, H + 20)
        })
        game.effects.shake()
        game.notify({ key: `duckOneTapPage.${event.reason}`, icon: 'warning-filled', ms: 900 })
        game.show()
        return playErrorCue()
      case 'level_won':
        game.effects.words(x, y + 40, `+${event.bonus}`, { size: 36 })
        // After the last level the round's own fanfare follows.
        return scene.run.level_index < ONE_TAP_LEVELS.length - 1 ? playWinCue() : undefined
      case 'level_lost':
        if (event.reason === 'timeout') game.notify({ key: 'duckOneTapPage.timeout', icon: 'warning-filled' })
        return
      case 'level_started':
        return begin(false)
      case 'level_retry':
        return begin(true)
    }
  }

  return game
}

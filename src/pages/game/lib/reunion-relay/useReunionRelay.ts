/** The relay, stage after stage: how the basket follows fingers and keys, and what is heard, seen and settled. */
import { onShow } from '@dcloudio/uni-app'
import { ref } from 'vue'
import { gameApi } from '@/api/modules/game'
import { useHeldKeys } from '@/components/game/useHeldKeys'
import { useAction } from '@/composables/useAction'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import { canvasField } from '@/game-kit/canvas/field'
import { countIn } from '@/utils/fields'
import { PARTNER, RELAY_TEAM, relaySeconds, relayTarget } from '@/game-kit/rules/relay'
import { playCoinCue, playErrorCue } from '@/game-kit/sound'
import { logger } from '@/utils/log'
import { within } from '@/utils/within'
import { drawRelay, SCENE, sceneY } from './draw'
import { BASKET, boostRelay, FIELD, openRelay, stepRelay, type Relay } from './rules'

const GAME = 'reunion_relay'
type Key = 'left' | 'right' | 'boost'
/** Whoever starts before the relay's figures have come waits no longer for them. */
const FIGURES_MS = 5000

/**
 * Fingers and keys only change what is held; `step` reads that at each tick, lets the rules move
 * the relay and shows what came of it. A boost acts at once, outside the ticks. Both ways end in
 * `after`, which closes the round as soon as the rules have decided it.
 */
export function useReunionRelay() {
  // `game` is declared further down, so this function must not be called before that line has run.
  const field = canvasField(SCENE.width, SCENE.height, { isBefore: () => game.isBefore.value, panel: 560 })
  const keys = useHeldKeys<Key>({
    keyboard: { ArrowLeft: 'left', KeyA: 'left', ArrowRight: 'right', KeyD: 'right', Space: 'boost' },
    onPress: (key) => key === 'boost' && useRelayBoost(),
  })
  const stage = ref(1)
  /** How far the team came in this stage when it was last tried. */
  const standing = ref({ teamScore: 0, myScore: 0, teamMembers: RELAY_TEAM, targetScore: relayTarget(1) })

  const game = useCanvasRound(GAME, {
    levels: [{ id: 'relay' }],
    every: 1 / 60,
    // Reads the stage at the moment of dealing, so a new stage has to be set before `play` or
    // `redeal`. A relay already dealt keeps its own.
    deal: () => openRelay(stage.value),
    opening: (_, { stage }: Relay) => ({ stage }),
    look: ({ myScore, teamScore, targetScore, teamMembers, boostsLeft, seconds, stage }: Relay) => ({
      myScore,
      teamScore,
      targetScore,
      teamMembers,
      boostsLeft,
      stage,
      left: Math.max(0, Math.ceil(relaySeconds(stage) - seconds)),
    }),
    figures: ({ myScore, teamScore, targetScore, teamMembers, catches, stage }: Relay) => ({
      score: myScore,
      event_count: catches,
      stage,
      team_score: teamScore,
      target_score: targetScore,
      members: teamMembers,
    }),
    step,
    draw: (pen, relay: Relay, ahead) => drawRelay(pen, field, relay, ahead),
    fingers: 2,
    touch: {
      start: steer,
      move: steer,
      end: (_, finger) => keys.hold(finger, []),
      letGo: keys.letGo,
    },
  })

  /** The side of the stage on which the finger lies. */
  function steer({ x, W }: StagePoint, finger: number) {
    // Replaces what this finger held before, so sliding over the middle changes the direction
    // without lifting. The exact middle counts as right.
    keys.hold(finger, [x < W / 2 ? 'left' : 'right'])
  }

  function step(relay: Relay, seconds: number) {
    // Of two, the newest counts.
    const heldKey = keys.held.value.filter((key) => key !== 'boost').at(-1)
    const { caught, joined } = stepRelay(relay, seconds, heldKey ? (heldKey === 'left' ? -1 : 1) : 0, Math.random)
    if (caught.length) {
      // Effects are placed on the stage and not in the scene, hence the conversion.
      const { x, y } = field.spot(game.size, { x: relay.basketX + BASKET.width / 2, y: sceneY(FIELD.catchFrom) })
      game.effects.sparks(x, y, { count: 8 })
      // The 10 repeats `CATCH` of the rules, which is not exported, so the two must change
      // together. Two cakes in one step show +20.
      game.effects.words(x, y - 20, `+${10 * caught.length}`, { size: 24 })
      playCoinCue()
    }
    after(relay, joined)
  }

  function after(relay: Relay, joined: number) {
    if (joined) game.notify({ key: 'reunionRelayPage.teammateJoinedToast', values: { n: joined * PARTNER.points }, icon: 'person' })
    if (relay.status !== 'playing') game.end(relay.status === 'won' ? 'win' : 'lose')
  }

  function useRelayBoost() {
    if (game.phase.value !== 'playing') return
    const joined = boostRelay(game.state)
    // A boost that brings no partner answers 0 and is still a good one, so the test is for
    // undefined and not for any falsy value.
    if (joined === undefined) return playErrorCue()
    game.notify({ key: 'reunionRelayPage.boostToast', icon: 'lightning-filled' })
    playCoinCue()
    game.show()
    after(game.state, joined)
  }

  // A failure is logged and goes no further, so the promise that `play` waits for does not reject
  // and a round can start without the figures.
  async function loadRelay() {
    try {
      const stats = await gameApi.getUserStats({ game_type: GAME }, { unheard: true })
      // The answer may come after a round has begun; that round keeps the stage it was dealt.
      if (!stats || !game.isBefore.value) return
      stage.value = countIn(stats, 'round', 'current_round') || 1
      standing.value = {
        teamScore: countIn(stats, 'team_score', 'teamScore'),
        myScore: countIn(stats, 'my_score', 'myScore'),
        teamMembers: countIn(stats, 'members', 'member_count') || RELAY_TEAM,
        targetScore: countIn(stats, 'target_score', 'targetScore') || relayTarget(stage.value),
      }
      // Deals again only now, since the relay takes its target from the stage set above.
      game.redeal()
    } catch (error) {
      logger.error('加载游戏数据失败:', error)
    }
  }
  let loading = Promise.resolve()
  // Whoever has logged in meanwhile may be further, and a new week begins at the first leg.
  onShow(() => void (loading = loadRelay()))

  // Kept under its own name because `Object.assign` below puts the new `play` on the same object;
  // calling `game.play` from there would then call itself.
  const begin = game.play
  const { busy, run: play } = useAction(async () => {
    await within(FIGURES_MS, loading)
    await begin()
  })

  function next() {
    // Goes by the stage of the relay that was won; after a loss the stage stays, and the same leg
    // is dealt again.
    if (game.hasWon.value) stage.value = game.state.stage + 1
    return play()
  }

  return Object.assign(game, { busy, play, next, keys, stage, standing })
}

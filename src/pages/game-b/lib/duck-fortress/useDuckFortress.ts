/** A round of the fortress: what taps build, cast and pick, and what is seen, kept and told of the waves. */
import { ref, shallowRef } from 'vue'
import { useCanvasRound, type StagePoint } from '@/composables/useCanvasRound'
import type { Point } from '@/composables/usePointer'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { type TextKeys } from '@/utils/i18n'
import { CELL, drawFortressGame, fortressBoard } from './draw'
import { fortressFlashes } from './flashes'
import {
  ENEMY_KINDS,
  FORTRESS_LEVELS,
  LAST_LEVEL,
  refundFor,
  SKILLS,
  TOWER_KINDS,
  towerKind,
  upgradeCost,
  type SkillId,
  type TowerId,
} from './levels'
import { keepResult, openLevel, readRecord } from './progress'
import {
  castSkill,
  createFortressState,
  fortressFigures,
  isBossWave,
  isOnBoard,
  isOnPath,
  isSkillReady,
  placeTower,
  sellTower,
  stepFortress,
  towerAt,
  upgradeTower,
  type FortressEvent,
  type FortressState,
} from './rules'

/**
 * What one round holds while it runs. The rules change `round`; the other fields are what the
 * player is about to do and where towers point. `choose` writes `building`, `pickedId` and `armed`
 * together, so at most one of them is set, and a `pickedId` of 0 means no tower.
 */
export interface FortressRun {
  round: FortressState
  /** What the next tap on free ground builds. */
  building?: TowerId
  /** The tower that can be upgraded or sold. */
  pickedId: number
  /** The next tap on the board casts it. */
  armed?: SkillId
  /** Where each tower aims, by its id. */
  aims: Record<number, number>
  /** Where a finger came down, as long as it may be a tap. */
  tap?: Point
}

/** In px: a finger that wanders further does not tap. */
const TAP_RADIUS = 24
/**
 * In seconds of round time, the least time between two coin sounds for kills.
 */
const KILL_CUE_GAP = 0.22

/**
 * Hands `useCanvasRound` the callbacks for dealing, stepping, drawing and touching, then adds the
 * keys of the page to the model it gets back. Keys and taps change `game.state` and call
 * `game.show()`, while `step` moves the round and ends it.
 */
export function useDuckFortress() {
  const record = shallowRef(readRecord())
  /** The last round was the best of its level. */
  const isBest = ref(false)
  // `game` is declared further down. That works because the arrow reads it when called, which must
  // not happen before `useCanvasRound` has returned.
  const board = fortressBoard(() => game.isBefore.value)
  let lastKillCue = 0

  const game = useCanvasRound('duck_fortress', {
    levels: FORTRESS_LEVELS,
    every: 1 / 30,
    deal: ({ level }, seed): FortressRun => ({ round: createFortressState(level, seed), pickedId: 0, aims: {} }),
    opening: ({ id, level, waves, path }) => ({
      mode: 'solo',
      level_id: level,
      difficulty: id,
      waves,
      path_id: path,
      tower_types: TOWER_KINDS.length,
      hero_skills: SKILLS.map((skill) => skill.id),
      enemy_types: ENEMY_KINDS.map((kind) => kind.id),
      wager: 0,
      player_settlement: false,
    }),
    look: ({ round, building, pickedId, armed }) => {
      // The tower is looked up by its id each time. Once it is sold nothing is found, and
      // `picked`, `level`, `upgrade` and `refund` become undefined together.
      const picked = round.towers.find(({ id }) => id === pickedId)
      const { quake, egg_rain, aegis } = round.cooldowns
      // Rounded up, so the countdown reads 1 until the wave is due: with `nextWaveAt` 20 and
      // `elapsed` 12.3 it shows 8.
      const rest = round.waveState === 'resting' ? Math.max(0, Math.ceil(round.nextWaveAt - round.elapsed)) : 0
      return {
        score: fortressFigures(round).score,
        coins: round.coins,
        hp: round.hp,
        wave: round.wave,
        rest,
        isBossWave: isBossWave(round),
        kills: round.kills,
        leaks: round.leaks,
        seconds: Math.floor(round.elapsed),
        hasTowers: round.towers.length > 0,
        building,
        armed,
        picked: picked?.type,
        level: picked?.level,
        upgrade: picked && upgradeCost(picked),
        refund: picked && refundFor(picked.invested),
        quake: Math.ceil(quake),
        egg_rain: Math.ceil(egg_rain),
        aegis: Math.ceil(aegis),
      }
    },
    figures: ({ round }) => ({
      ...fortressFigures(round),
      exit_reason: round.over as string,
      wager: 0,
      player_settlement: false,
      cash_settlement: false,
    }),
    // A round that is left has no ending of its own in `round.over`, so the way it was left takes
    // that place and the result is a loss.
    onLeave: (figures, how) => ({ ...figures, result: 'lose', exit_reason: how }),
    step,
    draw: (stage, run, ahead) => drawFortressGame(stage, board, run, ahead),
    touch: { start: touch, move: wander, end: tap, cancel: letGo, letGo },
  })
  game.levelId.value = `${openLevel(record.value)}`
  const flashes = fortressFlashes(game, board)
  const tell = (key: TextKeys['duckFortressPage'], values?: Record<string, string | number>, ms?: number) =>
    game.notify({ key: `duckFortressPage.${key}`, values, ms })

  // ── time ──
  function step(run: FortressRun, seconds: number) {
    const { round } = run
    // Asked before `stepFortress` moves the clock, so the first wave is announced in the first
    // step and not again.
    if (!round.elapsed) tell('waveFmt', { n: 1, total: round.waves.length })
    const events = stepFortress(round, seconds)
    for (const event of events) {
      flashes.show(event)
      // A beam also turns the tower that fired it; the other events leave the aims alone.
      if (event.type === 'beam') aim(event, run)
      say(event)
    }
    // The events of a step are heard together, so that one sound can be chosen among them.
    hear(events)
    if (!round.over) return
    const isWon = round.over === 'cleared'
    const { score, level_id } = fortressFigures(round)
    // Compared before `keepResult` replaces the record, or the score would be measured against
    // itself. An equal score is no new best, and a level without one counts as 0.
    isBest.value = score > (record.value.level_best[level_id] ?? 0)
    record.value = keepResult({ score, level_id }, isWon)
    game.end(isWon ? 'win' : 'lose')
  }

  // Turns the events that concern waves into notices; other types pass without a word.
  function say(event: FortressEvent) {
    const { wave, waves, enemies, nextWaveAt, elapsed } = game.state.round
    if (event.type === 'wave_start') tell(event.isBoss ? 'waveBossFmt' : 'waveFmt', { n: wave, total: waves.length }, 2000)
    // The `else` belongs to the inner `if`. While enemies are still about, the notice counts down
    // to the next wave, with 1 as the least; on an empty board it says that the wave is cleared.
    if (event.type === 'wave_rest')
      if (enemies.length) tell('waveRestFmt', { s: Math.max(1, Math.round(nextWaveAt - elapsed)) })
      else tell('waveClearFmt', { n: wave })
    if (event.type === 'last_wave_spawned') tell('waveLast')
  }

  /** One sound a moment, and what was lost is heard first. */
  function hear(events: FortressEvent[]) {
    const { elapsed } = game.state.round
    if (events.some(({ type }) => type === 'leak')) return playErrorCue()
    // `lastKillCue` outlives a round while `elapsed` starts again from 0. With the last cue at 60
    // and a kill at 0.5, the plain difference of -59.5 would mute the coin for a minute; its
    // absolute value lets it sound.
    if (!events.some(({ type }) => type === 'kill') || Math.abs(elapsed - lastKillCue) < KILL_CUE_GAP) return
    lastKillCue = elapsed
    playCoinCue()
  }

  function aim({ path: [from, to] }: { path: Point[] }, { round, aims }: FortressRun) {
    // The quarter turn makes 0 point straight up: for a target right above, `atan2(-1, 0)` is
    // -π/2, and adding π/2 gives 0. If no tower stands where the beam starts, no aim is kept.
    const tower = towerAt(round, from!)
    if (tower) aims[tower.id] = Math.atan2(to!.y - from!.y, to!.x - from!.x) + Math.PI / 2
  }

  // ── taps on the board ──
  function touch(at: StagePoint) {
    game.state.tap = at
  }
  function wander(at: StagePoint) {
    const { tap: from } = game.state
    // Each axis is measured on its own, so 20 px right and 20 px down is still a tap. Once let go,
    // a finger that comes back does not count again.
    if (from && (Math.abs(at.x - from.x) > TAP_RADIUS || Math.abs(at.y - from.y) > TAP_RADIUS)) letGo()
  }
  function letGo() {
    game.state.tap = undefined
  }
  const choose = (next: Partial<Pick<FortressRun, 'building' | 'pickedId' | 'armed'>>) => {
    // Whatever `next` does not name is cleared, which is why `choose({})` puts everything away.
    // `next` has to be spread last to win over the empty values.
    Object.assign(game.state, { building: undefined, pickedId: 0, armed: undefined, ...next })
    game.show()
  }

  function tap(at: StagePoint) {
    // The finger may be lifted further off than its last move told, so the distance is checked
    // once more. `wander` clears `tap` when it is too far, and the next line asks for just that.
    wander(at)
    if (!game.state.tap) return
    letGo()
    const { x, y } = board.at(at)
    const cell = { x: Math.floor(x / CELL), y: Math.floor(y / CELL) }
    const { round, building, armed } = game.state
    // The order of the cases matters: off the board everything is put away, an armed skill takes
    // any cell on it, a tower is picked before the path is asked about, and only then is there
    // free ground to build on.
    if (!isOnBoard(cell)) return choose({})
    if (armed) return cast(armed, cell)
    const tower = towerAt(round, cell)
    if (tower) {
      playTapCue()
      choose({ pickedId: tower.id })
    } else if (isOnPath(round, cell)) {
      tell('hintOnPath')
      // The kind stays chosen, so the next tap can try another cell.
      choose({ building })
    } else if (building) build(cell, building)
    else choose({})
  }

  function build(cell: Point, type: TowerId) {
    const { round } = game.state
    // A truthy answer is a refusal. `tap` has already ruled out cells off the board, under a tower
    // or on the path. Nothing is chosen anew here, so the kind stays in hand.
    if (placeTower(round, cell, type)) return tell('hintNoCoins')
    flashes.sparks(cell, towerKind(type)!.colour, 8, 1.4)
    playTapCue()
    tell('hintBuilt')
    // Relies on `placeTower` adding the new tower at the end of the list. Picking it puts the kind
    // away, so the next tap on free ground does not build another.
    choose({ pickedId: round.towers.at(-1)!.id })
  }

  // ── keys ──
  const isOn = () => game.phase.value === 'playing'

  function pickKind(type: TowerId) {
    if (!isOn()) return
    playTapCue()
    // The same key twice puts the kind away again.
    choose({ building: game.state.building === type ? undefined : type })
  }

  /** One that needs a place waits for a tap on the board. */
  function pickSkill(id: SkillId) {
    if (!isOn()) return
    const isAimed = SKILLS.some((skill) => skill.id === id && 'isAimed' in skill)
    // An aimed skill that is still cooling down goes to `cast` too, without a place, so that the
    // wait is told at once instead of after a tap.
    if (!isAimed || !isSkillReady(game.state.round, id)) return cast(id)
    playTapCue()
    choose({ armed: game.state.armed === id ? undefined : id })
  }

  // Serves both ways in: from `pickSkill` without a place and from `tap` with the cell. The rules
  // decide whether it works; here the outcome is shown, heard and told.
  function cast(id: SkillId, at?: Point) {
    const { refused, events } = castSkill(game.state.round, id, at)
    if (refused === 'cooldown') tell('skillWaitFmt', { n: Math.ceil(game.state.round.cooldowns[id]) })
    events.forEach(flashes.show)
    if (id === 'aegis' && !refused) playCoinCue()
    else playTapCue()
    // Disarmed even when refused, or the next tap would try again. A picked tower or a chosen kind
    // is left as it was.
    game.state.armed = undefined
    game.show()
  }

  function upgrade() {
    const { round, pickedId } = game.state
    const tower = round.towers.find(({ id }) => id === pickedId)
    if (!isOn() || !tower) return
    // The answer is the reason for a refusal, or nothing on success. Only a lack of coins is told
    // to the player.
    const refused = upgradeTower(round, pickedId)
    if (refused === 'coins') tell('hintNoCoins')
    if (!refused) {
      flashes.sparks(tower, towerKind(tower.type)!.colour, 10, 1.6)
      playCoinCue()
    }
    game.show()
  }

  function sell() {
    const { round, pickedId } = game.state
    const tower = round.towers.find(({ id }) => id === pickedId)
    // The sale happens within the condition, so it is tried only while playing and with a tower
    // picked. `tower` was found beforehand, which keeps its place known for the sparks after it
    // has left the list.
    if (!isOn() || !tower || sellTower(round, pickedId)) return
    flashes.sparks(tower, '#9AA6C0', 8, 1.4)
    playTapCue()
    choose({})
  }

  // ── from one level to another ──
  const goOn = () => void (game.levelId.value = `${Math.min(LAST_LEVEL, game.level.value.level + 1)}`)
  async function next() {
    // Kept because `goOn` moves the level before it is known whether a new round starts.
    const won = game.levelId.value
    goOn()
    await game.play()
    // No round was granted: the card still speaks of the level that was won.
    if (game.phase.value === 'over') game.levelId.value = won
  }
  // Taken before `Object.assign` puts `toLevels` under the same name on the same object; read
  // later, it would call itself without end.
  const { changeLevel } = game
  function toLevels() {
    changeLevel()
    // After a win the choice of levels opens on the next one.
    if (game.hasWon.value) goOn()
  }
  return Object.assign(game, { record, isBest, pickKind, pickSkill, upgrade, sell, next, changeLevel: toLevels })
}

/**
 * Duck werewolf: six ducks sit at a table, and one of them is the impostor. In each round all speak, then all vote, and one
 * duck is out. The good ducks win when it is the impostor, the impostor when only one good duck is left.
 * A game changes in place. Its chance lies in it, so the same seed and the same choices play the same game.
 */
import { shuffleList } from '@/game-kit/rules/random'
import { speechOf, werewolfChooseVote } from './computer'
import { difficultyOf, WEREWOLF_COLORS, WEREWOLF_NAME_KEYS, WEREWOLF_OPTION_KEYS, WEREWOLF_PERSONALITIES } from './levels'
import {
  actorOf,
  clamp,
  livingImpostor,
  othersAlive,
  PLAYER,
  rank,
  thousandths,
  werewolfRandom,
  type WerewolfActor,
  type WerewolfGameState,
  type WerewolfOption,
  type WerewolfRole,
  type WerewolfStatement,
  type WerewolfVote,
} from './table'

/**
 * A backstop. Six seats and one duck out per vote leave two ducks after four rounds, which ends
 * the game before this is reached.
 */
export const WEREWOLF_MAX_ROUNDS = 5
/**
 * Follows the list of names. Colours are taken by seat and personalities by seat less one, so a
 * longer list of names needs both of those lists to grow with it.
 */
export const WEREWOLF_SEATS = WEREWOLF_NAME_KEYS.length
const MOST_PER_EVENT = 200
/**
 * Above what the rules themselves can give: four rounds at 200 for a read and 100 for survival,
 * plus 200 for victory, make 1400.
 */
const MOST_PER_GAME = 2000
/** Counted where no second was. */
const ROUND_SECONDS = 35

/**
 * Deals the roles and lets the ducks speak at once, so the returned game already waits for the
 * member's words.
 */
export function werewolfCreateGame({ seed, difficulty }: { seed?: number; difficulty?: string } = {}): WerewolfGameState {
  // A missing, zero or unreadable seed becomes the current time. The shift keeps 32 bits, so 2 **
  // 32 turns into 0, and the last step makes that 1, as the start is never 0.
  const start = Math.floor(Number(seed) || Date.now()) >>> 0 || 1
  const game: WerewolfGameState = {
    game_type: 'duck_werewolf',
    seed: start,
    rng_seed: start,
    difficulty: difficultyOf(difficulty).id,
    round: 1,
    phase: 'speech',
    actors: [],
    impostor_id: '',
    alive_ids: [],
    eliminated_ids: [],
    suspicion: {},
    statement_log: [],
    round_statements: [],
    round_votes: [],
    vote_log: [],
    player_statement: null,
    player_options: [],
    player_survival_rounds: 0,
    player_correct_reads: 0,
    score: 0,
    event_count: 0,
    max_score_per_event: 0,
    score_events: [],
    last_score_event: null,
    winner: '',
    end_reason: '',
    over: false,
    stats: { ai_vote_total: 0, ai_vote_correct: 0, player_vote_total: 0, player_vote_correct: 0 },
  }
  // The personalities are drawn before the impostor's seat. Both take from the same random state,
  // so swapping the two would deal a different game for every old seed.
  const personalities = shuffleList(
    WEREWOLF_PERSONALITIES.map(({ id }) => id),
    () => werewolfRandom(game),
  )
  // Seat 0 is the member, who can be dealt the impostor like any duck. A fraction of 0.5 gives
  // seat 3, which is ai_3.
  const impostorSeat = Math.floor(WEREWOLF_SEATS * werewolfRandom(game))
  // The five ducks share out the five shuffled personalities, so no two are alike; the member is
  // steady and takes none from the list.
  game.actors = WEREWOLF_NAME_KEYS.map((name_key, index) => ({
    id: index ? `ai_${index}` : PLAYER,
    index,
    name_key,
    color: WEREWOLF_COLORS[index]!,
    is_player: !index,
    alive: true,
    role: index === impostorSeat ? 'impostor' : 'good',
    personality: index ? personalities[index - 1]! : 'steady',
    eliminated_round: 0,
  }))
  game.alive_ids = game.actors.map(({ id }) => id)
  // Everybody starts at 0. Suspicion is never reset between rounds, so what was said early still
  // weighs later.
  game.suspicion = Object.fromEntries(game.alive_ids.map((id) => [id, 0]))
  game.impostor_id = game.alive_ids[impostorSeat]!
  return werewolfStartSpeech(game)
}

/**
 * Records a statement and moves the suspicion of its target. Trust weighs less than doubt:
 * credibility 0.5 adds 0.5 as a suspicion but takes away 0.36 as trust. The result stays between
 * -8 and 12.
 */
function hear(game: WerewolfGameState, statement: WerewolfStatement) {
  game.round_statements.push(statement)
  game.statement_log.push(statement)
  const { target_id, claim, credibility } = statement
  // Words about a duck that is out stay in both logs, but its suspicion no longer moves.
  if (!actorOf(game, target_id)?.alive) return
  game.suspicion[target_id] = clamp(game.suspicion[target_id]! + credibility * (claim === 'trust' ? -0.72 : 1), -8, 12)
}

/**
 * Opens a round: clears what belongs to the last one, lets the living ducks speak in seat order,
 * then hands over to the member, or straight to the vote when the member is out.
 */
export function werewolfStartSpeech(game: WerewolfGameState): WerewolfGameState {
  // New arrays, not emptied ones.
  Object.assign(game, { phase: 'speech', round_statements: [], round_votes: [], player_statement: null, player_options: [] })
  for (const speaker of othersAlive(game, PLAYER)) {
    // Each statement is heard before the next duck speaks, so later speakers find the suspicion
    // already moved. Collecting all first would change the game.
    const statement = speechOf(game, speaker)
    if (statement) hear(game, statement)
  }
  const player = actorOf(game, PLAYER)!
  // Worked out after the ducks have spoken, as the options point at the most and least suspected
  // of that moment.
  if (player.alive) game.player_options = optionsOf(game, player)
  game.phase = player.alive ? 'player_speech' : 'vote'
  return game
}

/** What the member can say: against the most suspected, for the least, after the next one, or for themselves. */
function optionsOf(game: WerewolfGameState, player: WerewolfActor): WerewolfOption[] {
  const ranked = rank(
    othersAlive(game, PLAYER).map(({ id }) => id),
    (id) => game.suspicion[id]!,
  )
  // Gives a list of one or none, so an option without a target drops out when spread below.
  const option = (id: WerewolfOption['id'], intent: WerewolfOption['intent'], target_id: string | undefined, credibility: number) =>
    target_id ? [{ id, intent, target_id, credibility, template_key: WEREWOLF_OPTION_KEYS[id] }] : []
  // Targets can coincide. With two others left, support and probe both point at the second in the
  // ranking. An impostor's claim of innocence is weaker: it lowers their suspicion by about 0.30,
  // a good duck's by about 0.49.
  return [
    ...option('accuse', 'suspect', ranked[0], 0.72),
    ...option('support', 'trust', ranked.at(-1), 0.6),
    ...option('probe', 'probe', ranked[1] ?? ranked[0], 0.52),
    ...option('claim', 'claim', PLAYER, player.role === 'impostor' ? 0.42 : 0.68),
  ]
}

/** The member speaks. Their words weigh as a duck's do, and the vote begins. */
export function werewolfSpeak(game: WerewolfGameState, optionId: string): WerewolfGameState {
  const option = game.player_options.find(({ id }) => id === optionId)
  // Outside the member's turn, or for an option that is not offered, the game comes back
  // unchanged. As speaking moves the phase on, a second call does nothing.
  if (game.phase !== 'player_speech' || !option) return game
  const { intent, target_id, credibility, template_key } = option
  // The four intents shrink to two claims: a probe counts as suspicion, and speaking for oneself
  // as trust in oneself.
  game.player_statement = {
    round: game.round,
    speaker_id: PLAYER,
    target_id,
    claim: intent === 'suspect' || intent === 'probe' ? 'suspect' : 'trust',
    knowledge: actorOf(game, PLAYER)!.role === 'impostor' ? 'private_role' : 'social_read',
    accurate: false,
    credibility,
    template_key,
  }
  hear(game, game.player_statement)
  game.phase = 'vote'
  return game
}

/** `playerTargetId` counts for nothing once the member is out. */
export function werewolfResolveVote(game: WerewolfGameState, playerTargetId: string): WerewolfGameState {
  // A repeated call finds the phase moved on and does nothing, so no vote is counted twice.
  if (game.phase !== 'vote' || game.over) return game
  const player = actorOf(game, PLAYER)!
  const votes: WerewolfVote[] = []
  if (player.alive) {
    const target = othersAlive(game, PLAYER).find(({ id }) => id === playerTargetId)
    // Thrown before anything has changed, so the caller can ask again with another target. The
    // member themselves, an unknown id and a duck that is out all end here.
    if (!target) throw new Error('玩家投票目标无效')
    // A good member is right when the target is the impostor; for the impostor, every other duck
    // is right.
    const correct = target.role !== player.role
    votes.push({ voter_id: PLAYER, target_id: target.id, correct, reason: 'player_choice' })
    game.stats.player_vote_total++
    if (correct) {
      game.stats.player_vote_correct++
      game.player_correct_reads++
      werewolfAddScore(game, 'correct_read', 200, { round: game.round, target_id: target.id })
    }
  }
  // All votes are gathered before anyone leaves, so a duck about to go out still votes.
  for (const { id, role } of othersAlive(game, PLAYER)) {
    const target_id = werewolfChooseVote(game, id)
    if (!target_id) continue
    // Unlike the member's, a duck's vote counts as correct just when it names the impostor, even
    // if the impostor casts it. The accuracy in the summary therefore covers the impostor's votes
    // too.
    const correct = target_id === game.impostor_id
    votes.push({ voter_id: id, target_id, correct, reason: role === 'impostor' ? 'deception' : 'credibility' })
    game.stats.ai_vote_total++
    if (correct) game.stats.ai_vote_correct++
  }
  game.round_votes = votes
  sendOut(game, votes)

  // This is the same object that sendOut changes, so it now tells whether the member outlived this
  // vote. The points must come before checkEnd, because a finished game takes no more.
  if (player.alive) {
    game.player_survival_rounds++
    werewolfAddScore(game, 'survival', 100, { round: game.round })
  }
  // Marks the vote as counted. It has to be set before checkEnd, which replaces it with "over"
  // when a side has won.
  game.phase = 'speech'
  checkEnd(game)
  return game
}

/** Whoever has the most votes is out; chance decides between several. */
function sendOut(game: WerewolfGameState, votes: WerewolfVote[]) {
  const counts: Record<string, number> = {}
  for (const { target_id } of votes) counts[target_id] = (counts[target_id] ?? 0) + 1
  // With no votes at all this is -Infinity, no id matches, and the record is written with an empty
  // id while nobody leaves.
  const most = Math.max(...Object.values(counts))
  const tied_ids = rank(
    Object.keys(counts).filter((id) => counts[id] === most),
    (id) => game.suspicion[id]!,
  )
  // The random state moves on a tie alone. With three tied and a fraction of 0.5 the index is 1,
  // the second in the ranking by suspicion.
  const eliminated_id = tied_ids[tied_ids.length > 1 ? Math.floor(werewolfRandom(game) * tied_ids.length) : 0] ?? ''
  const out = actorOf(game, eliminated_id)
  if (out) {
    Object.assign(out, { alive: false, eliminated_round: game.round })
    game.eliminated_ids.push(out.id)
    // The remaining ids keep their seat order.
    game.alive_ids = game.alive_ids.filter((id) => id !== out.id)
  }
  game.vote_log.push({ round: game.round, votes: [...votes], counts, tied_ids, eliminated_id })
}

function checkEnd(game: WerewolfGameState) {
  // Asked first: once the impostor is out the good side has won, however few are left.
  if (!livingImpostor(game)) return finish(game, 'good', 'impostor_eliminated')
  const good = game.actors.filter(({ alive, role }) => alive && role === 'good').length
  // The second number is the living impostors. Two good against one plays on; one against one ends
  // it.
  if (good <= game.alive_ids.length - good) finish(game, 'impostor', 'numbers_advantage')
}

function finish(game: WerewolfGameState, winner: WerewolfRole, end_reason: WerewolfGameState['end_reason']) {
  // The points come before the game is marked as over, since werewolfAddScore refuses a finished
  // game.
  if (actorOf(game, PLAYER)!.role === winner) werewolfAddScore(game, 'victory', 200, { winner })
  Object.assign(game, { winner, end_reason, over: true, phase: 'over' })
}

/**
 * Expects the vote of this round to be counted already and does not check the phase itself. A
 * finished game comes back as it is.
 */
export function werewolfNextRound(game: WerewolfGameState): WerewolfGameState {
  if (game.over) return game
  if (game.round >= WEREWOLF_MAX_ROUNDS) throw new Error('轮次达到上限但阵营条件尚未收口')
  game.round++
  return werewolfStartSpeech(game)
}

/** Answers whether points were added. */
export function werewolfAddScore(game: WerewolfGameState, type: string, points: number, extra: Record<string, unknown> = {}): boolean {
  // Fractions are dropped, NaN becomes 0 and negative points are raised to 0. Then the smaller of
  // that and the room left in the game counts: at 1950 points, an event worth 200 adds 50.
  const added = Math.min(clamp(Math.floor(points) || 0, 0, MOST_PER_EVENT), MOST_PER_GAME - game.score)
  // Refused points leave no event behind, so the average per event is not thinned out by zeros.
  if (game.over || added <= 0) return false
  game.score += added
  game.event_count++
  game.max_score_per_event = Math.max(game.max_score_per_event, added)
  game.last_score_event = { type, points: added, ...extra }
  game.score_events.push(game.last_score_event)
  return true
}

/**
 * Answers 0 when there is nothing to divide by, instead of NaN; one in three gives 0.333.
 */
const share = (part: number, of: number) => (of ? thousandths(part / of) : 0)

/**
 * Can be called at any time: without a winner the result is "draw". The duration is an estimate of
 * 35 seconds per round, for callers that measured none.
 */
export function werewolfSummary(game: WerewolfGameState) {
  const { score, event_count, max_score_per_event, winner, end_reason, round, stats } = game
  const player_role = actorOf(game, PLAYER)!.role
  return {
    score,
    event_count,
    score_per_event: share(score, event_count),
    max_score_per_event,
    player_role,
    winner,
    end_reason,
    result: !winner ? 'draw' : winner === player_role ? 'win' : 'lose',
    rounds: round,
    player_survival_rounds: game.player_survival_rounds,
    player_correct_reads: game.player_correct_reads,
    duration_seconds: ROUND_SECONDS * round,
    ai_vote_total: stats.ai_vote_total,
    ai_vote_correct: stats.ai_vote_correct,
    ai_vote_accuracy: share(stats.ai_vote_correct, stats.ai_vote_total),
    max_rounds: WEREWOLF_MAX_ROUNDS,
  }
}

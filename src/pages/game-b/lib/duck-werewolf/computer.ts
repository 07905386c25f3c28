/** The computer's ducks: whom they speak of, what they claim, and for whom they vote. */
import { difficultyOf, personalityOf, WEREWOLF_SPEECH_TEMPLATES } from './levels'
import {
  clamp,
  livingImpostor,
  othersAlive,
  rank,
  thousandths,
  werewolfRandom,
  type WerewolfActor,
  type WerewolfClaim,
  type WerewolfGameState,
  type WerewolfStatement,
} from './table'

/** How often a good duck sees through the impostor. Even among the blind it happens now and then. */
function readChance({ difficulty }: WerewolfGameState, { personality }: WerewolfActor): number {
  const { observationAccuracy, maxReadAccuracy } = difficultyOf(difficulty)
  return clamp(observationAccuracy + personalityOf(personality).insight, 0.18, maxReadAccuracy)
}

const idsOf = (actors: WerewolfActor[]) => actors.map(({ id }) => id)

const mostSuspected = (game: WerewolfGameState, actors: WerewolfActor[]) =>
  rank(idsOf(actors), (id) => game.suspicion[id]! + 0.8 * werewolfRandom(game))[0] ?? ''

type Target = Pick<WerewolfStatement, 'knowledge' | 'accurate'> & { targetId: string }

export function werewolfChooseStatementTarget(game: WerewolfGameState, speaker: WerewolfActor): Target {
  const others = othersAlive(game, speaker.id)
  if (speaker.role === 'impostor') {
    const good = others.filter(({ role }) => role === 'good')
    return { targetId: mostSuspected(game, good.length ? good : others), knowledge: 'private_role', accurate: false }
  }
  const impostor = livingImpostor(game)
  if (impostor && werewolfRandom(game) < readChance(game, speaker))
    return { targetId: impostor.id, knowledge: 'observed_clue', accurate: true }
  const unread = others.filter((actor) => actor !== impostor)
  return { targetId: mostSuspected(game, unread), knowledge: 'social_read', accurate: false }
}

/** Whoever has seen through the impostor hardly ever speaks for it. */
function claimOf(game: WerewolfGameState, speaker: WerewolfActor, { accurate }: Target): WerewolfClaim {
  const bias = personalityOf(speaker.personality).trustBias * (accurate ? 0.18 * 0.08 : 1)
  return werewolfRandom(game) < bias ? 'trust' : 'suspect'
}

function credibilityOf(game: WerewolfGameState, speaker: WerewolfActor, { accurate }: Target, claim: WerewolfClaim): number {
  const { credibility } = personalityOf(speaker.personality)
  if (speaker.role === 'good') return clamp(0.46 + 0.42 * credibility + (accurate ? 0.08 : 0), 0.42, 0.96)
  const { lieQuality } = difficultyOf(game.difficulty)
  return clamp(0.28 + 0.58 * lieQuality + 0.18 * (credibility - 0.7) - (claim === 'suspect' ? 0.03 : 0), 0.22, 0.9)
}

/** What a duck says this round, if there is anybody to speak of. */
export function speechOf(game: WerewolfGameState, speaker: WerewolfActor): WerewolfStatement | undefined {
  const target = werewolfChooseStatementTarget(game, speaker)
  if (!target.targetId) return undefined
  const claim = claimOf(game, speaker, target)
  const credibility = thousandths(credibilityOf(game, speaker, target, claim))
  return {
    round: game.round,
    speaker_id: speaker.id,
    target_id: target.targetId,
    claim,
    knowledge: target.knowledge,
    accurate: target.accurate,
    credibility,
    template_key: WEREWOLF_SPEECH_TEMPLATES[speaker.personality]![claim][Math.floor(werewolfRandom(game) * 2)]!,
  }
}

export function werewolfVoteScore(game: WerewolfGameState, voter: WerewolfActor, targetId: string): number {
  const others = othersAlive(game, voter.id)
  if (!others.some(({ id }) => id === targetId)) return -Infinity
  const heard = game.round_statements.map(({ speaker_id, target_id, credibility, claim }) => {
    const speaker = others.find(({ id }) => id === speaker_id)
    if (!speaker || target_id !== targetId) return 0
    const weight = credibility * (0.46 + 0.45 * personalityOf(speaker.personality).credibility)
    return claim === 'trust' ? -0.55 * weight : weight
  })
  const luck = werewolfRandom(game) * difficultyOf(game.difficulty).voteNoise * (1.15 - personalityOf(voter.personality).insight)
  return heard.reduce((sum, weight) => sum + weight, 0.72 * game.suspicion[targetId]! + (voter.role === 'impostor' ? 2.4 : 0) + luck)
}

/** Good ducks find the impostor only by seeing through it: otherwise they vote for one of their own. */
export function werewolfChooseVote(game: WerewolfGameState, voterId: string): string {
  const voter = game.actors.find(({ id, alive }) => id === voterId && alive)
  const others = othersAlive(game, voterId)
  if (!voter || !others.length) return ''
  let candidates = others
  if (voter.role === 'good') {
    const drawn = werewolfRandom(game)
    const impostor = livingImpostor(game)
    if (impostor && drawn < readChance(game, voter)) return impostor.id
    const unread = others.filter((actor) => actor !== impostor)
    if (unread.length) candidates = unread
  }
  return rank(idsOf(candidates), (id) => werewolfVoteScore(game, voter, id))[0]!
}

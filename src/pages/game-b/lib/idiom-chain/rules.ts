/** The questions of the idiom chain, how answers are judged, and what a round is worth. */
import type { TextKey } from '@/utils/i18n'
import { seededRandom, shuffleList, type Random } from '@/game-kit/rules/random'
import { IDIOM_CHAIN_LOOKALIKES } from './lookalikes'
import { IDIOM_CHAIN_GUESS_BANK } from './riddles'
import { IDIOM_CHAIN_IDIOMS, IDIOM_CHAIN_KEY_CHARS, idiomChainCandidates, idiomChainLinks, idiomLastChar } from './words'

export type QuestionKind = 'chain' | 'guess' | 'spot'
export type IdiomChainMode = QuestionKind | 'mixed'

export const IDIOM_CHAIN = { seconds: 60, penalty: 3, feedbackMs: 620, options: 4 }
const MIXED_ORDER: readonly QuestionKind[] = ['chain', 'guess', 'spot']
const SPOT_SIZES = [3, 4, 5]
const POINTS: Record<QuestionKind, { base: number; streak: number }> = {
  chain: { base: 100, streak: 20 },
  guess: { base: 120, streak: 16 },
  spot: { base: 80, streak: 24 },
}
/** Longer streaks and more right answers bring no more. */
const MOST = { streak: 5, counted: 12 }

export interface ChainQuestion {
  kind: 'chain'
  head: string
  /** Nothing could follow, so the chain begins anew. */
  deadEnd: boolean
  correct: string
  options: string[]
}
export interface GuessQuestion {
  kind: 'guess'
  entryId: string
  answer: string
  clueWords: readonly string[]
  meaning: string
  options: string[]
}
export interface SpotQuestion {
  kind: 'spot'
  groupId: string
  /** Cells a side. */
  size: number
  /** Whether the question names the character that is looked for. */
  variant: 'given' | 'odd'
  base: string
  odd: string
  tier: number
  note: TextKey
  oddIndex: number
  cells: string[]
}
export type IdiomChainQuestion = ChainQuestion | GuessQuestion | SpotQuestion

export interface IdiomChainState {
  mode: IdiomChainMode
  seed: number
  /** How many questions have been asked. */
  questionIndex: number
  correct: number
  wrong: number
  streak: number
  bestStreak: number
  rawScore: number
  /** Where the chain goes on. */
  head: string
  usedChain: string[]
  usedGuess: string[]
  usedSpot: string[]
  current?: IdiomChainQuestion
  over: boolean
}

export function normalizeIdiomChainSeed(seed: unknown): number {
  const value = Number(seed)
  return Number.isFinite(value) && value > 0 ? Math.floor(value) % 2147483647 : 20260929
}

const isMode = (mode: unknown): mode is IdiomChainMode => mode === 'mixed' || MIXED_ORDER.includes(mode as QuestionKind)

export const createIdiomChainState = (mode: unknown, seed: unknown): IdiomChainState => ({
  mode: isMode(mode) ? mode : 'chain',
  seed: normalizeIdiomChainSeed(seed),
  questionIndex: 0,
  correct: 0,
  wrong: 0,
  streak: 0,
  bestStreak: 0,
  rawScore: 0,
  head: '',
  usedChain: [],
  usedGuess: [],
  usedSpot: [],
  over: false,
})

const pick = <T,>(list: readonly T[], random: Random): T => list[Math.floor(random() * list.length)]!

/** A character with which a chain can begin; an excluded one only where there is no other. */
export function pickIdiomChainHead(random: Random, excluded: readonly string[] = []): string {
  const heads = IDIOM_CHAIN_KEY_CHARS.filter((char) => idiomChainCandidates(char).length)
  const others = heads.filter((char) => !excluded.includes(char))
  return pick(others.length ? others : heads, random) ?? ''
}

export function buildIdiomChainOptions(correct: string, pool: readonly string[], random: Random, count = IDIOM_CHAIN.options): string[] {
  const others = new Set(shuffleList(pool, random).filter((text) => text && text !== correct))
  return shuffleList([correct, ...[...others].slice(0, count - 1)], random)
}

export function pickUnusedIdiomChainItem<T extends { id: string }>(list: readonly T[], used: readonly string[], random: Random): T {
  const unused = list.filter(({ id }) => !used.includes(id))
  return pick(unused.length ? unused : list, random)
}

function askChain(state: IdiomChainState, random: Random): ChainQuestion {
  const unusedAfter = (char: string) => idiomChainCandidates(char).filter((idiom) => !state.usedChain.includes(idiom))
  let head = state.head || pickIdiomChainHead(random)
  let following = unusedAfter(head)
  const deadEnd = !following.length
  if (deadEnd) {
    head = pickIdiomChainHead(random, [head])
    following = unusedAfter(head)
    if (!following.length) following = idiomChainCandidates(head)
  }
  state.head = head
  const correct = pick(following, random)
  const pool = IDIOM_CHAIN_IDIOMS.filter((idiom) => idiom !== correct && !idiomChainLinks(head, idiom))
  return { kind: 'chain', head, deadEnd, correct, options: buildIdiomChainOptions(correct, pool, random) }
}

function askGuess(state: IdiomChainState, random: Random): GuessQuestion {
  const { id, answer, clueWords, meaning } = pickUnusedIdiomChainItem(IDIOM_CHAIN_GUESS_BANK, state.usedGuess, random)
  const others = IDIOM_CHAIN_GUESS_BANK.filter((entry) => entry.id !== id).map((entry) => entry.answer)
  const alike = others.filter((other) => [...other].some((char) => answer.includes(char)))
  const options = buildIdiomChainOptions(answer, alike.length >= 3 ? alike : others, random)
  state.usedGuess.push(id)
  return { kind: 'guess', entryId: id, answer, clueWords: clueWords.slice(0, 4), meaning, options }
}

function askSpot(state: IdiomChainState, random: Random): SpotQuestion {
  const highest = Math.min(3, 1 + Math.floor(state.questionIndex / 4))
  const pairs = IDIOM_CHAIN_LOOKALIKES.filter(({ tier }) => tier <= highest)
  const { id, base, odd, tier, note } = pickUnusedIdiomChainItem(pairs, state.usedSpot, random)
  const size = SPOT_SIZES[Math.min(2, Math.floor(state.questionIndex / 3))]!
  const oddIndex = Math.floor(random() * size * size)
  const cells = Array.from({ length: size * size }, (_, index) => (index === oddIndex ? odd : base))
  const variant = random() < 0.4 ? 'given' : 'odd'
  state.usedSpot.push(id)
  return { kind: 'spot', groupId: id, size, variant, base, odd, tier, note, oddIndex, cells }
}

const ASK = { chain: askChain, guess: askGuess, spot: askSpot }

/** The next question, which then is the state's `current`. The same seed and state always give the same one. */
export function nextIdiomChainQuestion(state?: IdiomChainState): IdiomChainQuestion | undefined {
  if (!state || state.over) return undefined
  const random = seededRandom(normalizeIdiomChainSeed(state.seed + 7919 * state.questionIndex + 104729), 0)
  const kind = state.mode === 'mixed' ? MIXED_ORDER[state.questionIndex % 3]! : state.mode
  state.current = ASK[kind](state, random)
  state.questionIndex++
  return state.current
}

/** What the question wants to be picked. */
export function expectedOf(question: IdiomChainQuestion): string {
  if (question.kind === 'chain') return question.correct
  return question.kind === 'guess' ? question.answer : question.odd
}

function isRight(question: IdiomChainQuestion, picked: unknown): boolean {
  if (question.kind === 'spot') return picked === question.oddIndex
  return picked === expectedOf(question) && (question.kind === 'guess' || idiomChainLinks(question.head, question.correct))
}

/** Judges an idiom, or the index of a cell, and counts it in the state. */
export function answerIdiomChainQuestion(state: IdiomChainState, picked: unknown) {
  const question = state.current
  const { rawScore, streak } = state
  if (!question) return { correct: false, expected: '', gained: 0, streak, rawScore, timePenalty: 0, note: '' } as const

  const correct = isRight(question, picked)
  const points = POINTS[question.kind]
  state.streak = correct ? streak + 1 : 0
  state.bestStreak = Math.max(state.bestStreak, state.streak)
  const gained = correct ? points.base + Math.min(state.streak, MOST.streak) * points.streak : 0
  state.rawScore += gained
  state[correct ? 'correct' : 'wrong']++
  if (question.kind === 'chain') {
    state.head = idiomLastChar(question.correct)
    state.usedChain.push(question.correct)
  }
  return {
    correct,
    expected: expectedOf(question),
    gained,
    streak: state.streak,
    rawScore: state.rawScore,
    timePenalty: correct ? 0 : IDIOM_CHAIN.penalty,
    note: question.kind === 'spot' ? question.note : ('' as const),
  }
}

/** In per cent. */
export const idiomChainAccuracy = (correct: number, wrong: number): number => Math.round((correct / (correct + wrong || 1)) * 100)

export function finishIdiomChainRound(state: IdiomChainState) {
  state.over = true
  const { rawScore, correct, wrong, bestStreak } = state
  return {
    score: Math.max(0, Math.round(Math.max(0, rawScore) + 10 * Math.min(correct, MOST.counted))),
    rawScore,
    correct,
    wrong,
    questions: correct + wrong,
    bestStreak,
    accuracy: idiomChainAccuracy(correct, wrong),
  }
}

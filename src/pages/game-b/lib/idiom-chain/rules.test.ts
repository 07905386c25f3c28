import { pinyin } from 'pinyin-pro'
import { describe, expect, it } from 'vitest'
import { IDIOM_CHAIN_LOOKALIKES } from './lookalikes'
import { IDIOM_CHAIN_GUESS_BANK } from './riddles'
import {
  answerIdiomChainQuestion,
  createIdiomChainState,
  expectedOf,
  finishIdiomChainRound,
  nextIdiomChainQuestion,
  normalizeIdiomChainSeed,
  type IdiomChainState,
} from './rules'
import {
  IDIOM_CHAIN_HOMOPHONE_GROUPS,
  IDIOM_CHAIN_IDIOMS,
  IDIOM_CHAIN_KEY_CHARS,
  idiomChainCandidates,
  idiomChainLinks,
  idiomLastChar,
} from './words'

function answer(state: IdiomChainState, isRight = true) {
  const question = nextIdiomChainQuestion(state)!
  const right = question.kind === 'spot' ? question.oddIndex : expectedOf(question)
  return { question, ...answerIdiomChainQuestion(state, isRight ? right : '') }
}

describe('the words', () => {
  it('chain 79 idioms, of which four end where none can follow', () => {
    const following = IDIOM_CHAIN_IDIOMS.slice(1).filter((idiom, i) => idiom[0] === IDIOM_CHAIN_IDIOMS[i]![3])
    expect([IDIOM_CHAIN_IDIOMS.length, new Set(IDIOM_CHAIN_IDIOMS).size, following.length]).toEqual([79, 79, 72])
    expect(IDIOM_CHAIN_IDIOMS.filter((idiom) => !idiomChainCandidates(idiomLastChar(idiom)).length)).toHaveLength(4)
    expect(IDIOM_CHAIN_KEY_CHARS.filter((char) => idiomChainCandidates(char).length)).toHaveLength(18)
  })

  it('sound alike in each group, and stand in one only', () => {
    const chars = [...IDIOM_CHAIN_HOMOPHONE_GROUPS.join('')]
    expect([IDIOM_CHAIN_HOMOPHONE_GROUPS.length, new Set(chars).size]).toEqual([44, chars.length])
    for (const group of IDIOM_CHAIN_HOMOPHONE_GROUPS) expect(new Set([...group].map((char) => pinyin(char))), group).toHaveLength(1)
  })

  it('give no riddle away', () => {
    expect(new Set(IDIOM_CHAIN_GUESS_BANK.map(({ answer }) => answer)).size).toBe(IDIOM_CHAIN_GUESS_BANK.length)
    for (const { answer, clueWords, meaning } of IDIOM_CHAIN_GUESS_BANK)
      expect(
        [...answer].filter((char) => `${clueWords}${meaning}`.includes(char)),
        answer,
      ).toEqual([])
    expect([1, 2, 3].map((tier) => IDIOM_CHAIN_LOOKALIKES.filter((pair) => pair.tier === tier).length)).toEqual([9, 21, 6])
  })
})

it('asks in turn, with one right answer each, and grids and look-alikes that grow harder', () => {
  for (let seed = 1; seed <= 40; seed++) {
    const state = createIdiomChainState('mixed', seed)
    const questions = Array.from({ length: 30 }, () => answer(state).question)
    const spots = questions.filter((question) => question.kind === 'spot')
    expect(questions.slice(0, 4).map(({ kind }) => kind)).toEqual(['chain', 'guess', 'spot', 'chain'])
    expect(spots.slice(0, 4).map(({ size }) => size)).toEqual([3, 4, 5, 5])
    expect(spots.slice(0, 3).every(({ tier }, i) => tier <= i + 1)).toBe(true)
    for (const question of questions) {
      if (question.kind === 'spot') expect(question.cells.filter((char) => char === question.odd)).toHaveLength(1)
      else expect(new Set(question.options).size).toBe(4)
      if (question.kind !== 'chain') continue
      expect(question.options.filter((idiom) => idiomChainLinks(question.head, idiom))).toEqual([question.correct])
    }
  }
})

it('goes on from the right idiom after a wrong answer too, and begins anew where nothing can follow', () => {
  const state = createIdiomChainState('chain', 7)
  let ends = 0
  for (let i = 0; i < 100; i++) {
    const last = state.head
    const { question } = answer(state, i % 2 > 0)
    if (question.kind !== 'chain') throw new Error(question.kind)
    if (question.deadEnd) ends++
    expect(question.head !== last).toBe(question.deadEnd || !i)
    expect(state.head).toBe(idiomLastChar(question.correct))
  }
  expect(ends).toBeGreaterThan(3)
})

it.each([
  ['chain', [120, 140, 160, 180, 200, 200]],
  ['guess', [136, 152, 168, 184, 200, 200]],
  ['spot', [104, 128, 152, 176, 200, 200]],
])('pays streaks of "%s", and nothing for a wrong answer', (mode, gains) => {
  const state = createIdiomChainState(mode, 5)
  expect(gains.map(() => answer(state).gained)).toEqual(gains)
  expect(answer(state, false)).toMatchObject({ correct: false, gained: 0, streak: 0, timePenalty: 3 })
  expect(answer(state).gained).toBe(gains[0])
  const rawScore = gains.reduce((sum, gain) => sum + gain, gains[0]!)
  expect(finishIdiomChainRound(state)).toEqual({
    score: rawScore + 70,
    rawScore,
    correct: 7,
    wrong: 1,
    questions: 8,
    bestStreak: 6,
    accuracy: 88,
  })
  expect(nextIdiomChainQuestion(state)).toBeUndefined()
})

it('counts twelve right answers at most on top, and takes any seed', () => {
  const state = createIdiomChainState('?', undefined)
  for (let i = 0; i < 13; i++) answer(state)
  const { score, rawScore } = finishIdiomChainRound(state)
  expect([state.mode, score - rawScore]).toEqual(['chain', 120])
  expect([1.9, 2147483648, 0, -3, 'x', Infinity].map(normalizeIdiomChainSeed)).toEqual([1, 1, 20260929, 20260929, 20260929, 20260929])
})

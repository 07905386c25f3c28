/*
 * Plays all hundred levels through the pure round functions, then tests numbers, mistakes, lights,
 * scores and saved progress one by one. The levels are built once and shared by the tests, which
 * is fine because a choice or a press returns a new round. The solver finds each answer from the
 * board and the words alone, so a level passes only if its question really leads to the stored
 * answer. Light levels are played by their stored solution instead.
 */
import { expect, it } from 'vitest'
import { puzzle100BuildLevel } from './create'
import { puzzle100Toggle } from './lights'
import { puzzle100NumberOptions } from './options'
import { puzzle100NormalizeProgress, puzzle100RecordWin } from './progress'
import { puzzle100ChooseOption, puzzle100FindHint, puzzle100NewRound, puzzle100PressCell, puzzle100Score } from './rules'

/**
 * Index i holds level i + 1, so LEVELS[2] below is level 3.
 */
const LEVELS = Array.from({ length: 100 }, (_, i) => puzzle100BuildLevel(i + 1))

/** Works out the answer from what a member sees alone. */
function solve({ board, options, prompt, cellOptions }: (typeof LEVELS)[number]): string {
  const { values: v = {} } = prompt
  // Fails when nothing or more than one thing fits, so a question with two right answers is caught
  // as well as one with none.
  const only = <T,>(list: T[]) => {
    expect(list).toHaveLength(1)
    return list[0]!
  }
  const number = (value: number) => only(options.filter((option) => option.value === value)).id
  const n = (name: string) => Number(v[name])
  if (board.type === 'visual-grid') {
    const { cells } = board
    // A grid whose cells are not the answers asks for a number: how many bulbs are lit.
    if (!cellOptions) return number(cells.filter(({ icon, lit }) => icon === 'bulb' && lit).length)
    const house = cells.findIndex(({ icon }) => icon === 'house')
    if (house >= 0) {
      const place = (i: number) => [i % board.columns, Math.floor(i / board.columns)] as const
      // Straight distance between cells: a neighbour by a side is at exactly 1, one by a corner at
      // about 1.41, so only side neighbours pass the test for links below.
      const way = (i: number) => Math.hypot(place(i)[0] - place(house)[0], place(i)[1] - place(house)[1])
      expect(cells.map(({ icon }) => icon === 'link')).toEqual(cells.map((_, i) => way(i) === 1))
      return cells[house]!.id
    }
    // With no house on the grid, the answer is the cell whose icon occurs once.
    return only(cells.filter(({ icon }) => cells.filter((other) => other.icon === icon).length === 1)).id
  }
  if (board.type === 'pattern') {
    const mirrored = board.items.map(({ icon }) => icon).reverse()
    return only(options.filter(({ previewIcons }) => previewIcons!.join() === mirrored.join())).id
  }
  // The symbols repeat every three places, so the sixth, which is asked for, equals the third at
  // index 2.
  if (board.type === 'sequence-icons') return only(options.filter(({ icon }) => icon === board.items[2]!.icon)).id
  if (board.type === 'steps') return number(n('s') + n('f') - n('b') + n('g'))
  if (board.type === 'equation') return number(n('n') * n('per') - n('out') + n('into'))
  if (board.type === 'timeline') {
    // The first departure is at h itself, hence no - 1 gaps: from 6, every 3 hours, the fourth
    // leaves at 6 + 3 * 3 = 15.
    const hour = n('h') + n('gap') * (n('no') - 1)
    expect(options.filter(({ value }) => value! > 23)).toEqual([])
    return number(hour)
  }
  // The place asked for holds "?" and turns into NaN here, so the terms used below must stand
  // before it.
  const terms = 'items' in board ? board.items.map(({ text }) => Number(text)) : []
  // If the first and third terms are equal, two numbers take turns and the second one is due.
  // Otherwise the last step is repeated: after 7 and 9 comes 2 * 9 - 7 = 11.
  return number(terms[0] === terms[2] ? terms[1]! : 2 * terms[3]! - terms[2]!)
}

it('has a hundred different levels that can be won by what is to be seen, of every kind', () => {
  for (const level of LEVELS) {
    const { mechanism, levelNumber } = level
    let round = puzzle100NewRound(levelNumber)
    if (!mechanism) {
      round = puzzle100ChooseOption(round, solve(level)).round
    } else {
      // A level that started at its goal could never be won, since a win is only noticed after a
      // press.
      expect(mechanism.initialState).not.toBe(mechanism.goalState)
      for (const index of mechanism.solution) round = puzzle100PressCell(round, index).round
      // Presses after a win are ignored and not recorded, so this also shows that the win took
      // exactly the minimum.
      expect(round.mechanismMoves).toHaveLength(mechanism.minimumMoves)
    }
    // The level number stands on both sides only so that a failure shows which level it was.
    expect([levelNumber, round.phase]).toEqual([levelNumber, 'won'])
  }
  expect(new Set(LEVELS.map(({ title }) => title.key)).size).toBe(13)
  // A light cell does not say whether it is on, so the starting state has to be added to tell two
  // light boards of one size apart.
  const questions = LEVELS.map(({ prompt, board, mechanism }) => JSON.stringify([prompt, board, mechanism?.initialState]))
  expect(questions.filter((question, i) => questions.indexOf(question) !== i)).toEqual([])
  expect([LEVELS[6]!.id, LEVELS[99]!.id]).toEqual(['puzzle-100-007', 'puzzle-100-100'])
})

it('offers four numbers that differ, none below 0', () => {
  // The second 1 and 3 are repeats and NaN is refused, which leaves 1 and 3. The neighbours 2 and
  // 0 then fill the list to four.
  const { options, answerId } = puzzle100NumberOptions(1, 5, [1, 3, 3, Number.NaN])
  expect(options.map(({ value }) => value).sort()).toEqual([0, 1, 2, 3])
  expect(options.find(({ id }) => id === answerId)!.label).toBe('1')
})

it('ends a level by the last wrong answer, and takes none afterwards', () => {
  const { options, answerId } = LEVELS[0]!
  const wrong = options.find(({ id }) => id !== answerId)!.id
  let round = puzzle100NewRound(1)
  expect(puzzle100ChooseOption(round, 'odd').event.type).toBe('ignored')
  // The same wrong answer counts each time here. The third uses up the allowance of level 1, and
  // the fourth meets a round that is over.
  const events = [1, 2, 3, 4].map(() => {
    const outcome = puzzle100ChooseOption(round, wrong)
    round = outcome.round
    return outcome.event.type
  })
  expect([events, round.wrongCount]).toEqual([['wrong', 'wrong', 'fail', 'ignored'], 3])
  expect(puzzle100FindHint(round)).toBeUndefined()
})

it('lets the last press of lights win, and follows the hints from anywhere', () => {
  const { mechanism } = LEVELS[2]!
  const { size, solution, maximumMoves, minimumMoves } = mechanism!
  const start = puzzle100NewRound(3)
  // None of these is a cell of the 3 by 3 board, so no light changes and no move is counted.
  for (const index of [-1, 9, Number.NaN]) expect(puzzle100PressCell(start, index).event.type).toBe('ignored')
  // Two presses of one light leave all as it was.
  const idle = Array.from({ length: maximumMoves - minimumMoves }, () => 0)
  const play = (presses: number[]) => presses.reduce((round, index) => puzzle100PressCell(round, index).round, start)
  // The idle presses and the solution together make exactly maximumMoves, so the winning press is
  // also the last one allowed.
  expect(play([...idle, ...solution]).phase).toBe('won')
  // One press more, and the allowance is used up before the solution is through.
  expect(play([...idle, 0, ...solution]).phase).toBe('failed')
  // Two presses lead away from the start, so the hints must be worked out from the present lights
  // and not read from the stored solution.
  let round = play([4, 1])
  while (round.phase === 'playing') {
    const hint = puzzle100FindHint(round)!
    round = puzzle100PressCell(round, hint.type === 'mechanism' ? hint.cellIndex : -1).round
  }
  expect(round.phase).toBe('won')
  // A press flips the light and its side neighbours. In a row of three, light 0 flips bits 0, 1
  // and 3, and the middle one flips 1, 3, 4, 5 and 7.
  expect([0, 2, 4].map((index) => puzzle100Toggle(0, size, index))).toEqual([0b1011, 0b100110, 0b10111010])
})

it('never scores below 100, and gives stars by what could have been reached', () => {
  expect(puzzle100Score({ levelNumber: 1, timeLeft: 0, hintsUsed: 2, wrongCount: 3 })).toMatchObject({
    score: 100,
    stars: 1,
    penalties: 380,
  })
  // The part of a second is cut off, so 100 seconds count. 1150 of 1210 is about 0.95 and earns
  // three stars, while the 1020 below is about 0.84 and earns two.
  expect(puzzle100Score({ levelNumber: 100, timeLeft: 100.9 })).toMatchObject({ score: 1150, stars: 3, maximumScore: 1210 })
  expect(puzzle100Score({ levelNumber: 100, timeLeft: 100, hintsUsed: 1, extraMoves: 3 })).toMatchObject({ score: 1020, stars: 2 })
})

it('reads damaged progress, and keeps the better stars', () => {
  expect(puzzle100NormalizeProgress('odd')).toEqual({ version: 1, maxUnlocked: 1, completedLevels: [], stars: {} })
  // The second 3 is dropped, '5' is read as 5, and 120 and 0 are no levels. Level 5 then opens 6
  // although maxUnlocked says 2.
  const progress = puzzle100NormalizeProgress({ completedLevels: [3, 3, '5', 120, 0], maxUnlocked: 2, stars: { 3: 9, 5: 'x', 101: 2 } })
  expect(progress).toEqual({ version: 1, maxUnlocked: 6, completedLevels: [3, 5], stars: { 3: 3 } })
  // A weaker win of a level already completed changes nothing.
  expect(puzzle100RecordWin(progress, 3, 1)).toEqual(progress)
  expect(puzzle100RecordWin(progress, 100, 2)).toMatchObject({ maxUnlocked: 100, completedLevels: [3, 5, 100], stars: { 3: 3, 100: 2 } })
})

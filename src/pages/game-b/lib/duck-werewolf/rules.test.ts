/*
 * Plays hundreds of seeded games through the rules and checks their outcome: score, end of game,
 * refused moves and the weight of words. The helpers chain create, speak, vote and next round in
 * the order the rules need, and pick seeds that deal the member a wanted role. Games change in
 * place, so a test that compares before with after takes a deep copy first.
 */
import { expect, it } from 'vitest'
import { WEREWOLF_DIFFICULTIES } from './levels'
import { werewolfAddScore, werewolfCreateGame, werewolfNextRound, werewolfResolveVote, werewolfSpeak, werewolfSummary } from './rules'
import { actorOf, othersAlive, PLAYER, type WerewolfGameState, type WerewolfOption } from './table'

type Choice = (game: WerewolfGameState) => string
/**
 * On equal suspicion the earlier seat stays, as a later one must be strictly higher. The reduce
 * has no start value and would throw if no other duck were alive.
 */
const mostSuspected: Choice = (game) =>
  othersAlive(game, PLAYER).reduce((most, actor) => (game.suspicion[actor.id]! > game.suspicion[most.id]! ? actor : most)).id

/**
 * The choice is made after the words, so an accusation already counts in the suspicion it reads.
 * Once the member is out the phase is "vote" from the start, and speaking changes nothing.
 */
function playRound(game: WerewolfGameState, words: WerewolfOption['id'], choose: Choice) {
  werewolfSpeak(game, words)
  werewolfResolveVote(game, choose(game))
}
/**
 * The loop head plays the first round, then asks whether the game is over; the body opens the next
 * round before the head plays it. A finished game is thus never asked for another round.
 */
function play(seed: number, difficulty: string, words: WerewolfOption['id'] = 'accuse', choose = mostSuspected) {
  const game = werewolfCreateGame({ seed, difficulty })
  for (playRound(game, words, choose); !game.over; playRound(game, words, choose)) werewolfNextRound(game)
  return game
}
/**
 * Fixed seeds, so a failing game can be played again.
 */
const SEEDS = Array.from({ length: 600 }, (_, i) => 7919 * (i + 1))
/** A game in which the member has this role. */
const dealt = (role: string, difficulty = 'normal') =>
  SEEDS.map((seed) => werewolfCreateGame({ seed, difficulty })).find((game) => actorOf(game, PLAYER)!.role === role)!

// 200 seeds for each difficulty. One duck leaves per vote, so the fourth leaves two at the table,
// where a living impostor has won.
it.each(WEREWOLF_DIFFICULTIES)('plays every game on $id to its end within four votes, each putting one duck out', ({ id }) => {
  for (const seed of SEEDS.slice(0, 200)) {
    const game = play(seed, id)
    const { result, score } = werewolfSummary(game)
    const isFound = !actorOf(game, game.impostor_id)!.alive
    expect(game.vote_log).toHaveLength(game.round)
    expect([game.eliminated_ids.length, game.alive_ids.length]).toEqual([game.round, 6 - game.round])
    expect([game.winner, game.end_reason]).toEqual(isFound ? ['good', 'impostor_eliminated'] : ['impostor', 'numbers_advantage'])
    // The impostor can be found in any round, but wins by numbers in the fourth and no earlier.
    expect(isFound || game.round === 4).toBe(true)
    expect(result).toBe(actorOf(game, PLAYER)!.role === game.winner ? 'win' : 'lose')
    expect(score).toBe(200 * game.player_correct_reads + 100 * game.player_survival_rounds + (result === 'win' ? 200 : 0))
    // The most a game can give: four reads at 200, four rounds survived at 100, and 200 for the
    // victory.
    expect(score).toBeLessThanOrEqual(1400)
    for (const { votes, counts, tied_ids, eliminated_id } of game.vote_log) {
      expect(tied_ids).toContain(eliminated_id)
      // Whoever is out must hold the highest count, also when chance broke a tie.
      expect(votes.filter(({ target_id }) => target_id === eliminated_id)).toHaveLength(Math.max(...Object.values(counts)))
      expect(votes.some(({ voter_id, target_id }) => voter_id === target_id)).toBe(false)
    }
  }
})

it('repeats a game from its seed, and takes the time where there is none', () => {
  // Compares the whole state, logs and random state included, not just the winner.
  expect(play(42, 'hard')).toEqual(play(42, 'hard'))
  // Zero is falsy, so it counts as no seed and the clock is taken.
  expect(werewolfCreateGame({ seed: 0 }).seed).toBeGreaterThan(1)
  // 2 ** 32 wraps to 0 in 32 bits and is then lifted to 1; an unknown difficulty falls back to
  // normal.
  expect(werewolfCreateGame({ seed: 2 ** 32, difficulty: 'none' })).toMatchObject({ seed: 1, difficulty: 'normal' })
})

it('lets the words of the member weigh: who says they are good is voted out less often', () => {
  // Counts the games in which a good member was voted out. Games with the member as impostor are
  // left aside.
  const outs = (words: WerewolfOption['id']) =>
    SEEDS.map((seed) => play(seed, 'normal', words)).filter((game) => game.impostor_id !== PLAYER && !actorOf(game, PLAYER)!.alive).length
  // Asks for a clear gap, not just any: fewer than 70 for every 100 lost by accusing.
  expect(outs('claim')).toBeLessThan(0.7 * outs('accuse'))

  const game = dealt('good')
  const accused = game.player_options[0]!.target_id
  const before = game.suspicion[accused]!
  werewolfSpeak(game, 'accuse')
  // An accusation adds its full credibility, 0.72. Compared loosely because the sums are
  // fractions.
  expect(game.suspicion[accused]).toBeCloseTo(before + 0.72)
  expect([game.phase, game.round_statements.at(-1)]).toEqual(['vote', game.player_statement])
  // Nobody speaks twice.
  expect(werewolfSpeak(game, 'claim').round_statements).toHaveLength(6)
})

it('gives the impostor away by its voice on easy and normal, and no more on hard', () => {
  // Looks at the opening speeches alone. A single game in which another duck speaks with no more
  // credibility than the impostor makes the answer false.
  const isWeakest = (difficulty: string) =>
    SEEDS.map((seed) => werewolfCreateGame({ seed, difficulty }))
      .filter(({ impostor_id }) => impostor_id !== PLAYER)
      .every(({ impostor_id, round_statements: statements }) =>
        statements.every(
          ({ speaker_id, credibility }) =>
            speaker_id === impostor_id || credibility > statements.find((one) => one.speaker_id === impostor_id)!.credibility,
        ),
      )
  expect(['easy', 'normal', 'hard'].map(isWeakest)).toEqual([true, true, false])
})

it('refuses a vote for nobody, for oneself and for a duck that is out, and leaves the game as it was', () => {
  const game = dealt('good')
  const before = structuredClone(game)
  // The member has not spoken yet, so the phase is still "player_speech" and the vote is passed
  // over without an error.
  expect(werewolfResolveVote(game, 'ai_1')).toEqual(before)
  playRound(game, 'claim', () => 'ai_1')
  werewolfNextRound(game)
  werewolfSpeak(game, 'claim')
  const later = structuredClone(game)
  for (const id of ['', PLAYER, 'ai_9', ...game.eliminated_ids]) expect(() => werewolfResolveVote(game, id)).toThrow('玩家投票目标无效')
  // The target is checked before any vote, point or random draw, so a refusal leaves no trace.
  expect(game).toEqual(later)
})

it('goes on without the member once they are out: no options, no points but for the victory of their side', () => {
  const games = SEEDS.map((seed) => {
    const game = werewolfCreateGame({ seed, difficulty: 'hard' })
    // Plays until the member is out or a side has won; the filter below keeps the games that still
    // go on.
    while (actorOf(game, PLAYER)!.alive && !game.over) {
      playRound(game, 'accuse', mostSuspected)
      werewolfNextRound(game)
    }
    return game
  }).filter(({ over }) => !over)
  // Without this the loop below could pass on an empty list.
  expect(games.length).toBeGreaterThan(50)
  for (const game of games) {
    const { score } = game
    expect([game.phase, game.player_options]).toEqual(['vote', []])
    // Both functions return the same game, so the calls nest. The empty target is accepted because
    // the member no longer votes.
    while (!game.over) werewolfNextRound(werewolfResolveVote(game, ''))
    expect(game.score).toBe(score + (game.winner === 'good' ? 200 : 0))
  }
})

it('counts for the impostor every vote against another duck, and caps what can be added', () => {
  const game = dealt('impostor')
  expect(game.player_options.find(({ id }) => id === 'claim')).toMatchObject({ target_id: PLAYER, credibility: 0.42 })
  playRound(game, 'claim', () => 'ai_3')
  // For the impostor each other duck is a correct target, so voting for ai_3 is a read.
  expect(game).toMatchObject({ player_correct_reads: 1, stats: { player_vote_correct: 1, ai_vote_total: 5 } })

  const open = dealt('good')
  expect([NaN, 0, -5].map((points) => werewolfAddScore(open, 'none', points))).toEqual([false, false, false])
  // The first call is floored to 199, the next nine are cut to 200 and reach 1999, the eleventh
  // adds the last 1, and the twelfth adds nothing.
  for (let i = 0; i < 12; i++) werewolfAddScore(open, 'gift', 199.9 + i * 9)
  expect(open).toMatchObject({ score: 2000, max_score_per_event: 200 })
})

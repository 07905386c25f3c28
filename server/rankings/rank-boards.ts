/**
 * Ranking boards of places, goods and tasks. Each subject names its boards, and who may stand on them, in its `boards.ts`:
 *
 *   defineBoard('must_eat', { name: '必吃榜', group: 'eat', of: ['brand_store'], weights: { review: 60, interaction: 40 }, candidates: … })
 *
 * Places rest on what had happened until Monday, and stay until the next one: the figures of each week are kept. What is gone
 * meanwhile stands nowhere.
 */
import type { RankEntry, RankGroup, RankPeriod, RankScope, RankSubject, RankSubjectType } from '@/api/modules/rank'
import { defineFamily, type Database } from '../family'
import { voicesIn } from '../brands/shop-reviews'
import { DAY, dayText, momentOf, mondayOf } from '../time'

/** What a place is made of, and how its own list is called. */
const DIMENSIONS = {
  review: '口碑',
  interaction: '互动',
  orders: '订单',
  task: '任务',
  fulfill: '履约',
  completeness: '资料',
  zone_heat: '片区热度',
  position: '位置',
}
export type Dimension = keyof typeof DIMENSIONS

export interface Candidate {
  /** Each city has a list of its own; what can be had anywhere stands on one for all. */
  scope: string
  /** Where a city has more than one can see, each quarter has a list as well. */
  quarter?: string
  subject: RankSubject
  /**
   * What nobody can know is left out: the others then weigh more. A count is always given, 0 too: somebody's first mark or order
   * would else put a place behind.
   */
  figures: Partial<Record<Dimension, number>>
  /** One of several shops of a brand. */
  isChain?: boolean
  /** The lists that it led in the week before. */
  led?: string[]
}

export interface Board {
  name: string
  /** Where it stands among the boards of a city. */
  group: RankGroup
  of: RankSubjectType[]
  weights: Partial<Record<Dimension, number>>
  /** What had happened until then; no order plays a part. Asked once a week. */
  candidates: (db: Database, until: number) => Candidate[]
  /** Who of them is still there, with what changes within a week, such as a price; without it nobody goes. */
  present?: (db: Database) => (Partial<RankSubject> & Pick<RankSubject, 'id'>)[]
  /** With fewer candidates a list isn't published. */
  least?: number
}

export const EVERYWHERE = '全国'
export const LEAST = 5
/** So many places are published; the first ten are an honour. */
export const PLACES = 50
export const HONOURED = 10

const sum = (values: number[]) => values.reduce((all, value) => all + value, 0)

/** Beside what people say counts what is usual, like so many more of them; and nobody's voice is more than one star away from it. */
const LIKE_PEOPLE = 10
/** In stars, and in people: figures move only by what goes beyond it, so that one more voice never lets out all that was held back. */
const HARDLY: Partial<Record<Dimension, number>> = { review: 0.15, interaction: 2, orders: 2, task: 2 }
/** By so many people must somebody be ahead of whoever was first. */
const LEAD = 3
const COUNTED: readonly Dimension[] = ['interaction', 'orders', 'task']

/**
 * What people think of each thing. `scores` is SQL that gives its `id`, `member_id`, `rating`, `created_at`, and what it was `known`
 * for before anybody spoke, or 0. Each person counts once, with the average of all that they wrote.
 */
export function reputation(db: Database, scores: string, until: number): (id: number, known?: number) => number {
  const voices = voicesIn(scores, 'id, known', 'created_at < :until')
  const usual = db.value<number | null>(`SELECT AVG(rating) FROM ${voices}`, { until }) ?? 0
  const opinions = db.all<{ id: number; people: number; more: number }>(
    `SELECT id, COUNT(rating) AS people, SUM(MAX(-1, MIN(1, rating - IIF(known, known, :usual)))) AS more FROM ${voices} GROUP BY id`,
    { until, usual },
  )
  const shifts = new Map(opinions.map(({ id, people, more }) => [id, more / (people + LIKE_PEOPLE)]))
  return (id, knownRating = 0) => (knownRating || usual) + (shifts.get(id) ?? 0)
}

const boards = new Map<string, Board>()
export const defineBoard = (code: string, board: Board) => void boards.set(code, board)
export const allBoards = (): ReadonlyMap<string, Board> => boards

/** The week that ended on Monday; weeks are counted since the first one of 2025. */
export function periodOf(now: number): RankPeriod {
  const end = momentOf(mondayOf(now))
  return { period_no: Math.round((end - momentOf('2025-01-06')) / (7 * DAY)), end_date: dayText(end - 1) }
}

export interface Placed extends Pick<Candidate, 'subject' | 'isChain'> {
  score: number
  /** `weight` is the share of the score, in percent. */
  dims: { key: Dimension; value: number; weight: number }[]
  /** Where nobody else is as good. */
  firstIn: Dimension[]
  /** In stars, as the places go by it. */
  reputation?: number
}

/** What is counted weighs little where few people stand behind it: nobody is put behind for being new. */
function weighed(candidates: Candidate[], weights: Board['weights']): Record<string, number> {
  const weightOf = (key: Dimension) => {
    if (!COUNTED.includes(key)) return weights[key]!
    const usual = sum(candidates.map(({ figures }) => figures[key] ?? 0)) / candidates.length
    return (weights[key]! * usual) / (usual + LIKE_PEOPLE)
  }
  return Object.fromEntries((Object.keys(weights) as Dimension[]).map((key) => [key, weightOf(key)]))
}

/** In each dimension the best has 100 points, and the others their share of it. */
function ranked(candidates: Candidate[], board: Board): Placed[] {
  const weights = weighed(candidates, board.weights)
  const keys = Object.keys(weights) as Dimension[]
  const best = new Map(keys.map((key) => [key, Math.max(...candidates.map(({ figures }) => figures[key] ?? 0))]))
  const won = keys.filter((key) => candidates.filter(({ figures }) => figures[key] === best.get(key)).length === 1)
  return candidates
    .map(({ subject, isChain, figures }) => {
      const knownKeys = keys.filter((key) => figures[key] !== undefined && best.get(key)! > 0)
      const whole = sum(knownKeys.map((key) => weights[key]!))
      const dims = knownKeys.map((key) => ({
        key,
        value: 100 * (figures[key]! / best.get(key)!),
        weight: 100 * (weights[key]! / whole),
      }))
      const firstIn = won.filter((key) => dims.length > 1 && figures[key] === best.get(key))
      const reputation = figures.review
      return {
        subject,
        isChain,
        dims,
        firstIn,
        reputation,
        score: Math.round(sum(dims.map(({ value, weight }) => value * weight)) / 10) / 10,
      }
    })
    .filter(({ score }) => score > 0)
    .sort((one, other) => other.score - one.score || one.subject.id - other.subject.id)
}

/** Whoever was first stays so until somebody is clearly ahead: a smaller lead is a draw. */
function listed(candidates: Candidate[], board: Board, scope: string): Placed[] {
  const list = ranked(candidates, board)
  const holder = candidates.find(({ led }) => led?.includes(scope))
  const holdersPlace = list.find(({ subject }) => subject === holder?.subject)
  if (!holder || !holdersPlace || holdersPlace === list[0]) return list
  const figures = { ...holder.figures }
  for (const key of COUNTED) if (figures[key] !== undefined) figures[key] += LEAD
  // So many people give or take less than these stars.
  if (figures.review !== undefined) figures.review += LEAD / LIKE_PEOPLE
  const [first] = ranked(
    candidates.map((one) => (one === holder ? { ...one, figures } : one)),
    board,
  )
  return first?.subject === holdersPlace.subject
    ? [{ ...holdersPlace, score: list[0]!.score }, ...list.filter((one) => one !== holdersPlace)]
    : list
}

/** A quarter's list is called by its city and its own name: "杭州|湖滨". */
const BETWEEN = '|'
export const cityOf = (scope: string): string => scope.split(BETWEEN)[0]!
export const isQuarter = (scope: string): boolean => scope.includes(BETWEEN)
export const labelOf = (scope: string): string => scope.slice(scope.indexOf(BETWEEN) + 1)

const keyOf = ({ subject: { type, id } }: Pick<Candidate, 'subject'>) => `${type} ${id}`

const steady = (figures: Candidate['figures'], before: Candidate['figures'] = {}): Candidate['figures'] =>
  Object.fromEntries(
    (Object.entries(figures) as [Dimension, number][]).map(([key, figure]) => {
      const [was = figure, room = 0] = [before[key], HARDLY[key]]
      return [key, Math.min(figure + room, Math.max(figure - room, was))]
    }),
  )

/** As they stood when somebody first looked at the board in this week. Whoever was none then comes with the next one. */
function weekOf(db: Database, code: string, board: Board, now: number): Candidate[] {
  const { period_no } = periodOf(now)
  const last = db.one<{ period_no: number; candidates: string }>('SELECT * FROM rank_week WHERE board = :code', { code })
  const lastCandidates = last?.candidates ? (JSON.parse(last.candidates) as Candidate[]) : undefined
  if (last?.period_no === period_no && lastCandidates) return lastCandidates
  const monday = momentOf(mondayOf(now))
  // Where nobody has ever looked, whoever would have been first a week before.
  const firsts = [...listsFrom(lastCandidates ?? board.candidates(db, monday - 7 * DAY), board)].map(([scope, [first]]) => ({
    scope,
    key: first && keyOf(first),
  }))
  const before = new Map(lastCandidates?.map((candidate) => [keyOf(candidate), candidate.figures]))
  const candidates = board.candidates(db, monday).map((candidate) => {
    const key = keyOf(candidate)
    const led = firsts.filter((first) => first.key === key).map(({ scope }) => scope)
    return { ...candidate, figures: steady(candidate.figures, before.get(key)), ...(led.length && { led }) }
  })
  db.run('INSERT OR REPLACE INTO rank_week VALUES (:code, :period_no, :candidates)', { code, period_no, candidates })
  return candidates
}

function candidatesOf(db: Database, board: Board, now: number): Candidate[] {
  const [code] = [...boards].find(([, one]) => one === board)!
  const all = weekOf(db, code, board, now)
  if (!board.present) return all
  const there = new Map(board.present(db).map((subject) => [subject.id, subject]))
  return all.flatMap((candidate) => {
    const fresh = there.get(candidate.subject.id)
    return fresh ? { ...candidate, subject: { ...candidate.subject, ...fresh } } : []
  })
}

function listsFrom(candidates: Candidate[], board: Board): Map<string, Placed[]> {
  const scopes = new Map<string, Candidate[]>()
  for (const candidate of candidates) {
    const { scope, quarter } = candidate
    for (const name of quarter ? [scope, scope + BETWEEN + quarter] : [scope]) {
      const list = scopes.get(name)
      if (list) list.push(candidate)
      else scopes.set(name, [candidate])
    }
  }
  return new Map([...scopes].map(([scope, all]) => [scope, listed(all, board, scope)]))
}

/** The lists of a board by their scope, with all who may stand there: those of cities first, and the longest before the others. */
export const listsOf = (db: Database, board: Board, now: number): Map<string, Placed[]> =>
  new Map(
    [...listsFrom(candidatesOf(db, board, now), board)].sort(
      ([at, one], [there, other]) => Number(isQuarter(at)) - Number(isQuarter(there)) || other.length - one.length,
    ),
  )

export const isPublished = (list: Placed[] | undefined, { least = LEAST }: Board): list is Placed[] => !!list && list.length >= least

/** Where a board is published: all its cities, and the quarters of one of them. */
export const scopesOf = (lists: Map<string, Placed[]>, board: Board, city = ''): RankScope[] =>
  [...lists]
    .filter(([scope, list]) => isPublished(list, board) && (!isQuarter(scope) || cityOf(scope) === city))
    .map(([scope, list]) => ({ scope_key: scope, label: labelOf(scope), count: Math.min(list.length, PLACES) }))

const OVERALL = 'comprehensive'
/** A list that counts several things can be sorted by each of them. */
export function viewsOf(list: Placed[]): { key: string; label: string }[] {
  const keys = (Object.keys(DIMENSIONS) as Dimension[]).filter((key) => list.some(({ dims }) => dims.some((dim) => dim.key === key)))
  return keys.length > 1 ? [{ key: OVERALL, label: '综合' }, ...keys.map((key) => ({ key, label: DIMENSIONS[key] }))] : []
}

/** The places of one list that are `wished` for, in the order of a view. Whoever alone is first in something bears its badge. */
export function entriesOf(list: Placed[], view: string, wished: (placed: Placed) => boolean): RankEntry[] {
  const valueIn = ({ dims }: Placed, key: string) => dims.find((dim) => dim.key === key)?.value ?? 0
  const entries = list
    .slice(0, PLACES)
    .map((placed, index) => ({ placed, rank_no: index + 1 }))
    .filter(({ placed }) => wished(placed))
  if (view !== OVERALL) entries.sort((one, other) => valueIn(other.placed, view) - valueIn(one.placed, view))
  return entries.map(({ placed, rank_no }, index) => ({
    rank_no,
    view_rank: index + 1,
    score: placed.score,
    subject: placed.subject,
    // The plain average of a few may be higher further down.
    ...(view === 'review' && placed.subject.rating && { reputation: Math.round(10 * placed.reputation!) / 10 }),
    badges: placed.firstIn.map((key) => ({ code: key, name: `${DIMENSIONS[key]}第一`, is_first: true })),
  }))
}

export default defineFamily({
  tables: 'CREATE TABLE rank_week (board TEXT PRIMARY KEY, period_no INTEGER NOT NULL, candidates TEXT NOT NULL)',
})

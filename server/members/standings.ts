/** Who has most of something. Only the rows that are shown leave the database: there may be a hundred thousand places. */
import { type Database, type Values } from '../family'

export interface Board {
  /** Gives `member_id` and `score`, and for games how many `rounds`. */
  sql: string
  values: Values
  /** An index holds its rows by their score: they need not be worked out first. */
  isKept?: boolean
}

interface Row {
  member_id: number
  score: number
  rounds?: number
}

export interface Place {
  rank: number
  user_id: number
  nickname: string
  avatar: string
  score: number
  total_games: number
}

export interface Standings {
  places: Place[]
  total: number
  /** Nothing for whoever has no place. */
  mine?: { rank: number; score: number }
  /** Who stands right above `mine`. */
  above?: Row
}

const withNames = (db: Database, rows: Row[], offset: number): Place[] =>
  rows.map(({ member_id, score, rounds = 0 }, i) => {
    const { nickname, avatar } = db.one<Pick<Place, 'nickname' | 'avatar'>>('SELECT nickname, avatar FROM member WHERE id = :member_id', {
      member_id,
    })!
    return { rank: offset + i + 1, user_id: member_id, nickname, avatar, score, total_games: rounds }
  })

const ALL = (sql: string) => `SELECT * FROM (${sql}) WHERE member_id NOT IN (SELECT id FROM member WHERE disabled_at IS NOT NULL)`

/** Of two with the same score the one who came to Pembrik first stands above. */
export function standings(db: Database, board: Board, me = 0, part = { offset: 0, size: 0 }): Standings {
  return board.isKept ? keptStandings(db, board, me, part) : sortedStandings(db, board, me, part)
}

type Part = Record<'offset' | 'size', number>

/** The member's place is counted from above. */
function keptStandings(db: Database, { sql, values }: Board, me: number, { offset, size }: Part): Standings {
  const mine = db.one<Row>(`${ALL(sql)} AND member_id = :me`, { ...values, me })
  const ownValues = { ...values, me, score: mine?.score }
  // Few have left: without them is quicker than asking of each whether it has.
  const count = (condition = '1') =>
    db.value<number>(
      `SELECT (SELECT COUNT(*) FROM (${sql}) WHERE ${condition})
        - (SELECT COUNT(*) FROM member CROSS JOIN (${sql}) ON member_id = id WHERE disabled_at IS NOT NULL AND ${condition})`,
      ownValues,
    )!
  const [higher, first] = ['score > :score', 'score = :score AND member_id < :me']
  const next = (condition: string) => db.one<Row>(`${ALL(sql)} AND ${condition} ORDER BY score, member_id DESC LIMIT 1`, ownValues)
  const above = mine && (next(first) ?? next(higher))
  return {
    places: withNames(
      db,
      db.all<Row>(`${ALL(sql)} ORDER BY score DESC, member_id LIMIT :size OFFSET :offset`, { ...values, size, offset }),
      offset,
    ),
    total: count(),
    ...(mine && { mine: { rank: 1 + count(higher) + count(first), score: mine.score } }),
    ...(above && { above }),
  }
}

function sortedStandings(db: Database, { sql, values }: Board, me: number, { offset, size }: Part): Standings {
  const found = db.one<{ total: number; top: string; mine: string | null; ahead: number; above: string | null }>(
    `WITH board AS MATERIALIZED (${ALL(sql)}), mine AS MATERIALIZED (SELECT * FROM board WHERE member_id = :me),
      ahead AS (SELECT b.* FROM mine JOIN board b ON b.score > mine.score OR (b.score = mine.score AND b.member_id < mine.member_id))
    SELECT (SELECT COUNT(*) FROM board) AS total, (SELECT score FROM mine) AS mine, (SELECT COUNT(*) FROM ahead) AS ahead,
      (SELECT json_object('member_id', member_id, 'score', score) FROM ahead ORDER BY score, member_id DESC LIMIT 1) AS above,
      (SELECT json_group_array(json_object('member_id', member_id, 'score', score, 'rounds', rounds))
        FROM (SELECT * FROM board ORDER BY score DESC, member_id LIMIT :size OFFSET :offset)) AS top`,
    { ...values, me, offset, size },
  )!
  return {
    places: withNames(db, JSON.parse(found.top) as Row[], offset),
    total: found.total,
    ...(found.mine !== null && { mine: { rank: found.ahead + 1, score: Number(found.mine) } }),
    ...(found.above && { above: JSON.parse(found.above) as Row }),
  }
}

/** In SQL, for those on a kept board who come next above and below `:mine`, so many of each. */
export const nearest = ({ sql }: Board, size: number) =>
  `member_id IN (SELECT member_id FROM (${ALL(sql)} AND score >= :mine ORDER BY score, member_id LIMIT ${size})
    UNION ALL SELECT member_id FROM (${ALL(sql)} AND score < :mine ORDER BY score DESC, member_id LIMIT ${size}))`

/** Those on a board whom `condition` names, best first, or in another `order`. */
export const placesOf = (db: Database, { sql, values }: Board, condition: string, size: number, order = 'score DESC, member_id') =>
  withNames(db, db.all<Row>(`${ALL(sql)} AND ${condition} ORDER BY ${order} LIMIT :size`, { ...values, size }), 0)

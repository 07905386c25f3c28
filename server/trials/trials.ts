/** What members may try at home: by the platform, or by a brand. Each offer has so many places, some of them by variant. */
import { REFUSED } from '@/api/codes'
import { defineFamily, refuse, type Database, type RowOf } from '../family'
import { DAY } from '../time'

export interface Trial extends RowOf<typeof TABLES, 'trial'> {
  source: 'platform' | 'brand'
  /** What trying it costs: money in fen, eggs, and the parcel, which is free where nothing else costs money. */
  cash: number
  /** Places in all, and those that are taken. */
  stock: number
  /** Eggs for the report. */
  reward: number
}

export type TrialSpec = RowOf<typeof TABLES, 'trial_spec'>

export const TRIAL_REWARD = 50

export const trialById = (db: Database, id: number): Trial =>
  db.one<Trial>('SELECT * FROM trial WHERE id = :id', { id }) ?? refuse(REFUSED.notThere, '试用不存在')

export const specsOf = (db: Database, trialId: number) =>
  db.all<TrialSpec>('SELECT * FROM trial_spec WHERE trial_id = :trialId ORDER BY id', { trialId })

/** What is due in money, in fen. */
export const cashOf = ({ cash, shipping }: Pick<Trial, 'cash' | 'shipping'>) => (cash ? cash + shipping : 0)

export const isOver = ({ ends_at }: Pick<Trial, 'ends_at'>, now: number) => ends_at <= now

/** Refuses when somebody else was quicker. `specId` is 0 for a trial without variants. */
export function takePlace(db: Database, trial: Trial, specId: number): void {
  if (!db.run('UPDATE trial SET applied = applied + 1 WHERE id = :id AND applied < stock', { id: trial.id }).changes)
    refuse(REFUSED.soldOut, '名额已满，下次早点来')
  if (specId && !db.run('UPDATE trial_spec SET stock = stock - 1 WHERE id = :specId AND stock > 0', { specId }).changes)
    refuse(REFUSED.soldOut, '这个规格没有了，换一个试试')
}

export function givePlaceBack(db: Database, trialId: number, specId: number): void {
  db.run('UPDATE trial SET applied = applied - 1 WHERE id = :trialId AND applied > 0', { trialId })
  db.run('UPDATE trial_spec SET stock = stock + 1 WHERE id = :specId', { specId })
}

/** The app has a sign for each of these numbers. Samples out of machines are near somebody, whatever they are. */
export const TRIAL_CATEGORIES = [
  { id: 32, name: '吃喝' },
  { id: 38, name: '生活' },
  { id: 30, name: '文创' },
  { id: 35, name: '附近领', type: 'device' },
]
export const NEARBY = 35

interface Cost {
  cash?: number
  points?: number
  shipping?: number
  source?: Trial['source']
}

const SAMPLES: [id: number, product: number, category: number, stock: number, applied: number, tags: string[], cost?: Cost][] = [
  [1, 101, 32, 60, 48, ['hot'], { cash: 990 }],
  [2, 11, 38, 100, 73, ['hot']],
  [3, 110, 30, 40, 12, ['new']],
  [4, 106, 38, 80, 79, []],
  [5, 107, 32, 30, 30, [], { cash: 1990 }],
  [6, 111, 38, 50, 19, ['recommend']],
  [7, 12, 30, 24, 9, ['new'], { cash: 500, points: 80 }],
  [8, 18, 30, 120, 64, ['recommend'], { source: 'platform' }],
  [9, 2, 38, 80, 37, ['hot'], { source: 'platform', cash: 990, points: 100 }],
  [10, 15, 30, 36, 11, ['new'], { source: 'platform', points: 60 }],
  [11, 25, 38, 12, 5, ['recommend'], { source: 'platform', cash: 2990, shipping: 600 }],
]

/** Variants share the places that are left; the last one of the first trial is gone. */
const SPECS: Record<number, string[]> = {
  1: ['豆子', '手冲', '摩卡壶'],
  7: ['EF', 'F', 'M'],
  9: ['鹅黄', '湖蓝', '黑'],
  11: ['云白', '墨黑'],
}

const TABLES = `
  CREATE TABLE trial (
    id INTEGER PRIMARY KEY, product_id INTEGER NOT NULL, source TEXT NOT NULL, category_id INTEGER NOT NULL, cash INTEGER NOT NULL, points INTEGER NOT NULL, shipping INTEGER NOT NULL,
    stock INTEGER NOT NULL, applied INTEGER NOT NULL CHECK (applied >= 0), days INTEGER NOT NULL, reward INTEGER NOT NULL, tags TEXT NOT NULL, ends_at INTEGER NOT NULL);
  CREATE TABLE trial_spec (id INTEGER PRIMARY KEY, trial_id INTEGER NOT NULL, name TEXT NOT NULL, stock INTEGER NOT NULL CHECK (stock >= 0));
`

export default defineFamily({
  tables: TABLES,
  renews: { trial: 'ends_at > :now' },
  firstData: (now) => ({
    trial: SAMPLES.map(([id, product_id, category_id, stock, applied, tags, cost = {}]) => ({
      id,
      product_id,
      source: cost.source ?? 'brand',
      category_id,
      cash: cost.cash ?? 0,
      points: cost.points ?? 0,
      shipping: cost.shipping ?? 0,
      stock,
      applied,
      days: 14,
      reward: TRIAL_REWARD,
      tags,
      ends_at: now + (40 + id * 3) * DAY,
    })),
    trial_spec: SAMPLES.flatMap(([id, , , stock, applied]) => {
      const names = SPECS[id] ?? []
      const open = id === 1 ? names.length - 1 : names.length
      return names.map((name, i) => ({
        id: id * 10 + i,
        trial_id: id,
        name,
        stock: i < open ? Math.floor((stock - applied) / open) + Number(i < (stock - applied) % open) : 0,
      }))
    }),
  }),
})

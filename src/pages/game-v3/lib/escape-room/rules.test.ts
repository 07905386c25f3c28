import { expect, it } from 'vitest'
import { t } from '@/utils/i18n'
import { escapeRoomBuildLevel } from './create'
import { escapeRoomFindHint } from './hint'
import { countLevels, ESCAPE_ROOM_DIFFICULTIES } from './levels'
import { escapeRoomCombine, escapeRoomSummarize, escapeRoomTargetAt, escapeRoomUndo, escapeRoomUseTarget } from './rules'
import { escapeRoomCurrentRoom, type EscapeRoomLevel } from './state'
import './texts'

const SEEDS = ['a', 'b', 'c', 'd']
const LEVELS = ESCAPE_ROOM_DIFFICULTIES.flatMap((difficulty) =>
  SEEDS.flatMap((seed) => Array.from({ length: countLevels(difficulty) }, (_, i) => escapeRoomBuildLevel(difficulty.id, seed, i))),
)

const idOf = (level: EscapeRoomLevel, name: string) =>
  escapeRoomCurrentRoom(level)!.targets.find(({ sourceId }) => sourceId === name)?.id ?? name

/** Steps such as "battery", "power_panel<power_cell" or "wire+battery"; those that are refused change nothing. */
function act(level: EscapeRoomLevel, step: string) {
  const [first = '', second] = step.split('+')
  if (second) return escapeRoomCombine(level, first, second)
  const [name = '', item] = step.split('<')
  return escapeRoomUseTarget(level, idOf(level, name), item)
}
const play = (level: EscapeRoomLevel, steps: string) => steps.split(' ').reduce((now, step) => act(now, step).state, level)

const POWER = 'battery wire wire+battery power_panel<power_cell exit_door'

it('lets each level be won by its hints alone, in the fewest actions that its rooms take', () => {
  for (const begun of LEVELS) {
    const rooms = begun.rooms.map(({ templateId }) => templateId)
    // The power is on already in the second of these two.
    const open = [rooms.indexOf('power'), rooms.indexOf('lamp')]
    const second = open.includes(-1) ? -1 : Math.max(...open)
    const fewest = rooms.reduce((sum, room, i) => sum + (i === second ? 1 : room === 'lamp' ? 7 : 5), 0)

    let level = begun
    while (level.phase === 'playing' && level.actionCount < fewest) {
      const hint = escapeRoomFindHint(level)!
      expect(hint.remainingActions).toBe(fewest - level.actionCount)
      level =
        hint.type === 'combine'
          ? escapeRoomCombine(level, ...hint.itemIds).state
          : escapeRoomUseTarget(level, hint.targetId, hint.itemId).state
    }
    expect([begun.id, level.phase]).toEqual([begun.id, 'won'])
  }
})

it('puts all in the same places for the same seed, nothing over anything else, and names it all', () => {
  for (const level of LEVELS) {
    expect(escapeRoomBuildLevel(level.difficultyId, level.seed, level.levelIndex)).toEqual(level)
    for (const { targets, name } of level.rooms) {
      expect(t(name)).not.toContain('escapeRoomPage')
      for (const { x, y, width, height, label, order } of targets) {
        expect(t(label)).not.toContain('escapeRoomPage')
        const others = targets.filter((one) => one.order !== order)
        expect(others.filter((one) => x < one.x + one.width && one.x < x + width && y < one.y + one.height && one.y < y + height)).toEqual(
          [],
        )
        expect(x >= 5 && y >= 5 && x + width <= 95 && y + height <= 95).toBe(true)
      }
    }
  }
})

it.each([
  [0, '', 'nothing', 'blocked', 'missing_target'],
  [0, 'battery', 'battery', 'ignored', 'already_resolved'],
  [0, '', 'exit_door', 'blocked', 'missing_state'],
  [0, '', 'power_panel', 'blocked', 'missing_item'],
  [0, 'battery', 'power_panel<battery', 'blocked', 'wrong_item'],
  [0, 'battery', 'power_panel<power_cell', 'blocked', 'item_unavailable'],
  [1, 'toolbox', 'locker<magnet', 'blocked', 'missing_progress'],
  [0, 'battery', 'battery+battery', 'ignored', 'select_two_items'],
  [0, 'battery', 'battery+wire', 'ignored', 'item_unavailable'],
  [0, POWER, 'wire', 'ignored', 'not_playing'],
])('refuses in level %i, after "%s": %s', (index, before, step, type, reason) => {
  const level = play(escapeRoomBuildLevel('easy', 'seed', index), before || 'nothing')
  const { state, event } = act(level, step)
  expect([event.type, event.reason, state]).toEqual([type, reason, level])
})

it('takes things along from room to room, and gives back the last one with all that was in it', () => {
  const begun = escapeRoomBuildLevel('medium', 'seed', 1)
  const heldIds = ({ inventory }: EscapeRoomLevel) => inventory.map(({ id }) => id)
  const last = play(begun, 'toolbox poster<magnet locker<magnet keypad<code_card')
  expect(heldIds(last)).toEqual(['code_card'])
  const next = play(last, 'exit_door drawer')
  expect([next.currentRoomIndex, next.roomsCleared, heldIds(next)]).toEqual([1, 1, ['code_card', 'lens']])
  expect(act(next, 'lens+code_card').event).toEqual({ type: 'blocked', reason: 'no_recipe' })
  expect(escapeRoomUndo(escapeRoomUndo(next).state).state).toEqual(last)
  expect(escapeRoomUndo(begun).event.reason).toBe('no_history')
})

it('finds what lies under a finger, the edge included', () => {
  const level = escapeRoomBuildLevel()
  expect([escapeRoomTargetAt(level, 31, 35)?.sourceId, escapeRoomTargetAt(level, 31.1, 35), escapeRoomTargetAt(level, NaN, 20)]).toEqual([
    'maintenance_note',
    undefined,
    undefined,
  ])
})

it.each([
  ['easy', { phase: 'won', roomsCleared: 1, actionCount: 5 }, [180, 0, 0], 2520, 3],
  ['easy', { actionCount: 10 }, [0, 0, 0], 1020, 0],
  ['medium', { phase: 'won', roomsCleared: 2, actionCount: 12 }, [100, 1, 1], 3139, 2],
  ['easy', { phase: 'won', roomsCleared: 1, actionCount: 60 }, [0, 5, 8], 285, 1],
  ['easy', { actionCount: 200 }, [0, 0, 0], 0, 0],
] as const)('counts %s %o', (difficulty, part, [timeLeft, hintsUsed, undosUsed], score, stars) => {
  const level = { ...escapeRoomBuildLevel(difficulty), ...part }
  expect(escapeRoomSummarize(level, { timeLeft, hintsUsed, undosUsed })).toMatchObject({ score, stars })
})

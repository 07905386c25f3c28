/*
 * Checks the pure badge and achievement helpers on literal rows: the order of badges, the choice
 * of icon and frame, and the two filters of the list.
 */
import { expect, it } from 'vitest'
import { badgeIcon, badgesOf, frameOf, shownOf } from './honours'

it('puts worn badges first, then earned ones, and reads every way of saying that one is earned', () => {
  const badges = badgesOf([
    { id: 1 },
    { id: 2, has_badge: 0, status: 1 },
    { badge_config_id: 3, has_badge: 1, is_equipped: 1 },
    { id: 4, unlocked: true },
  ])
  // Badge 3 is worn and leads; 2 and 4 are earned through different fields and keep their order
  // because the sort is stable; 1 is neither.
  expect(badges.map(({ id }) => id)).toEqual([3, 2, 4, 1])
  expect(badges[0]!.config_id).toBe(3)
})

it('shows a lock, a known glyph or a medal, in the frame of the grade', () => {
  const icons = ['star-filled', 'Star', 'a_b'].map((icon) => badgeIcon({ icon, unlocked: true }))
  expect([...icons, badgeIcon({ icon: 'star', unlocked: false })]).toEqual(['star-filled', 'medal-filled', 'medal-filled', 'locked'])
  // Plain objects inherit a `constructor`, so a bare lookup would find a function there and miss
  // the fallback to bronze.
  expect(['king', 'gold', 'constructor', undefined].map((grade) => frameOf({ grade }))).toEqual(['legendary', 'gold', 'bronze', 'bronze'])
})

it('filters by progress and category together', () => {
  const list = [
    { id: 1, unlocked: false, category: 'income' },
    { id: 2, unlocked: true, category: 'income' },
    { id: 3, unlocked: false, category: 'task' },
  ]
  const ids = (...wish: ['all' | 'locked', string]) => shownOf(list, ...wish).map(({ id }) => id)
  expect([ids('locked', 'income'), ids('all', 'income'), ids('all', 'all')]).toEqual([[1], [1, 2], [1, 2, 3]])
})

import { expect, it } from 'vitest'
import { firstStanding, marksOf, obstacleOf, standingAfter } from './creator-standing'

const first = firstStanding()

it.each([
  ['meets no threshold by reaching it', { current_followers: 500, current_content: 300, current_likes: 800 }, [false, false, false], 500],
  ['meets all by one more', { current_followers: 501, current_content: 301, current_likes: 801 }, [true, true, true], 500],
  [
    'takes thresholds that the server sends, but none of 0',
    { current_likes: 801, apply_requirements: { min_fans: 1000, min_content: null, min_likes: 0 } },
    [false, false, true],
    1000,
  ],
])('%s', (_, answer, met, fans) => {
  const marks = marksOf(standingAfter(first, answer))
  expect(marks.map(({ isMet }) => isMet)).toEqual(met)
  expect(marks[0]!.threshold).toBe(fans)
})

it('names what is missing first: the real name, a mark, the reason', () => {
  const at = (answer: object, reason = '') => obstacleOf(standingAfter(first, answer), reason)
  const verified = { is_realname_verified: true, current_followers: 499 }
  expect(at({ ...verified, is_realname_verified: 1 })).toMatchObject({ key: 'realname' })
  expect(at(verified)).toEqual({ key: 'fans', n: 2 })
  expect(at({ ...verified, invite_fast_track: true }, '  ')).toMatchObject({ key: 'reason' })
  expect(at({ ...verified, invite_fast_track: true }, ' hello ')).toBeUndefined()
  expect(at({ eligible: true }, ' hello ')).toBeUndefined()
})

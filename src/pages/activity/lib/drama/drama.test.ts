import { expect, it } from 'vitest'
import { dramaCard, hotDrama, watchedDrama } from './drama'

it('says nothing that the server did not say', () => {
  expect(hotDrama({ id: 1, title: '掌灯人' }, 0)).toMatchObject({ rank: 1, title: '掌灯人', views: '' })
  expect(hotDrama({ id: 1, play_count: 123_456 }, 1).views).toBe('12.3万次播放')
  expect(dramaCard({ id: 1, drama_name: '掌灯人', category: '古风' }, 1)).toMatchObject({
    badge: undefined,
    episodes: '',
    facts: '古风',
    free: '',
  })
})

it.each([
  [{ content_id: 3, unlocked_list: [1, 2, 3, 4], total_episodes: 40 }, 4, 10],
  [{ drama_id: 3, last_episode_no: 2, unlocked_list: [1, 2, 3], total_episodes: 3 }, 2, 100],
  [{ drama_id: 3 }, 1, 0],
])('counts the open episodes of %o', (record, episode, progress) => {
  expect(watchedDrama(record)).toMatchObject({ id: 3, episode, progress })
})

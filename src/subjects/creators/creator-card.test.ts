import { expect, it } from 'vitest'
import type { DarenCard } from '@/api/modules/daren-card'
import type { Foreign } from '@/utils/fields'
import { creatorCardOf } from './creator-card'

it.each<[answer: Foreign<DarenCard>, card: object]>([
  [
    { id: 1, platform: 'zhihu', platform_name: '知乎', fans_count: 860, extra_data: { price: 9.9, tags: ['a'], description: '写字' } },
    { id: 1, platform: 'zhihu', platform_name: '知乎', fans_count: 860, price: 9.9, tags: ['a'], description: '写字' },
  ],
  [
    {
      id: '7' as never,
      platform: 'tieba',
      platform_name: '贴吧',
      fans_count: 0,
      followers: '1,200' as never,
      url: 'https://example.com/a',
      avatar: '/a.png',
      is_default: '1' as never,
      price: '80',
      tags: ['咖啡', ' '],
      description: '拍店',
      extra_data: null as never,
    },
    {
      id: 7,
      platform: 'dianping',
      platform_name: '',
      fans_count: 1200,
      card_url: 'https://example.com/a',
      avatar_url: '/a.png',
      is_default: true,
      price: 80,
      tags: ['咖啡'],
      description: '拍店',
    },
  ],
  [{}, { id: 0, platform: '', fans_count: undefined, is_default: false, price: 0, tags: [], description: '' }],
])('reads the card %j', (answer, card) => expect(creatorCardOf(answer)).toMatchObject(card))

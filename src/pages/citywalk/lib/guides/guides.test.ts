import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { platform } from '@tests/platform'
import type { GuidePlace } from '@/api/modules/guide'
import { saveSession } from '@/utils/auth'
import { composeGuideText, estimateOf, summaryOf, titleOf, type GuideDraft } from './compose'
import { useGuideEditor } from './useGuideEditor'
import { factsOf, lineOf, markersOf } from './useMemberGuide'

const place = (name: string, lat?: number): GuidePlace => ({
  name,
  matched_name: name,
  address: '',
  spot_id: 0,
  zone_key: '',
  poi_kind: '',
  match_score: 100,
  note: '',
  ...(lat !== undefined && { lat, lng: 113 }),
})
const stops = (...places: GuidePlace[]) => places.map((one, id) => ({ ...one, id, checked: id === 0 }))

it('numbers on the map only what has a position, and prefers the real way', () => {
  const places = stops(place('A'), place('B', 23), place('C', 23.1))
  expect(markersOf({ places }).map(({ mark, name }) => `${mark} ${name}`)).toEqual(['1 B', '2 C'])
  expect(lineOf({ places })).toMatchObject([{ dotted: true }])
  expect(lineOf({ places: places.slice(0, 2) })).toEqual([])
  expect(
    lineOf({
      places,
      route: {
        polyline: [
          { lat: 1, lng: 1 },
          { lat: 2, lng: 2 },
        ],
      },
    }),
  ).toMatchObject([{ dotted: false, width: 5 }])
  expect(factsOf({ city: '广州', distance_m: 1200, duration_min: 18, places })).toBe('广州 · 1.2 km · 步行 18 分钟 · 已打卡 1/3')
})

it('writes a guide out of places, wishes and notes', () => {
  const draft: GuideDraft = { city: '广州', places: [place('A', 23)], wishes: ['easy', 'photo'], note: ' 风很大 ', reference: '' }
  expect([titleOf(draft), summaryOf(draft)]).toEqual(['广州 Citywalk｜轻松不赶路 · 拍照出片', '轻松不赶路 · 拍照出片 · 1 站路线'])
  expect(composeGuideText(draft)).toBe(
    [
      '这次 Citywalk 从 A 出发，沿着 A 慢慢走。',
      '路线顺序：A\n可继续添加地点',
      '\n这次最在意的体验：',
      '- 轻松不赶路：整体节奏轻松，不追求打卡数量，走走停停更舒服。',
      '- 拍照出片：沿途留意光线和街景变化，适合慢慢拍一组城市照片。',
      '\n体验记录：风很大',
    ].join('\n'),
  )
  expect([estimateOf([place('A', 23), place('B', 23.008993)]), estimateOf([place('A', 23), place('B', 23)])]).toEqual([
    '步行约 17 分钟',
    '已加入路线',
  ])
})

it('takes twelve places, each once, and keeps them when a pasted text names none', async () => {
  saveSession('a', {})
  platform.api({ 'POST /guide/parse': { places: [], text: '散步', title: '周末散步' }, 'POST /guide/create': { guide_id: 7 } })
  const { model } = await openModel(useGuideEditor)
  model.open('深圳市')
  const lastToast = () => platform.calls('showToast').at(-1).title
  model.add({ name: 'A' })
  expect(lastToast()).toBe('该地点缺少坐标，暂时无法加入路线')
  model.add({ name: 'A', lat: 23, lng: 113 })
  model.add({ name: 'A', lat: 23, lng: 113 })
  expect(lastToast()).toBe('这个地点已在路线里')
  for (let step = 1; step <= 12; step++) model.add({ name: 'A', lat: 23 + step / 1000, lng: 113 })
  expect([lastToast(), model.draft.places.length, model.draft.city]).toEqual(['最多添加 12 个地点', 12, '深圳'])
  model.draft.places.forEach((one, index) => (one.name = String(index)))
  model.move(1, -1)
  model.move(0, -1)
  model.move(1, 1)
  expect(model.draft.places.slice(0, 3).map(({ name }) => name)).toEqual(['1', '2', '0'])

  model.source.pasted = '散步'
  await model.parse()
  expect([lastToast(), model.draft.places.length, model.ownWords.title]).toEqual(['链接已读取，可手动补充地点', 12, '周末散步'])
  await model.create()
  expect([lastToast(), model.createdId.value]).toEqual(['请先确认链接内容使用声明', 0])
  model.source.isDeclared = true
  await model.create()
  expect([model.createdId.value, model.createdTitle.value]).toEqual([7, '周末散步'])

  // Nobody publishes a guide twice because the answer is empty.
  platform.api({ 'POST /guide/create': () => null })
  model.startNew()
  await model.create()
  await model.create()
  expect(platform.requests.filter(({ path }) => path.endsWith('/guide/create'))).toHaveLength(2)
})

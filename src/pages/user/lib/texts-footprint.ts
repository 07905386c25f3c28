import { defineTexts } from '@/utils/i18n'

/** Where a member has been: the record and the map. */
defineTexts({
  footprintMap: {
    cities: ['座城', 'cities'],
    zones: ['个商圈', 'areas'],
    lights: ['处点亮', 'lit'],
    firsts: ['首点亮', 'first lights'],
    rules: ['点亮规则', 'How lighting works'],
    rule1: [
      '到过并在商圈内完成一次定位验真打卡 → 该商圈点亮',
      'Check in once inside an area with your position on, and the area lights up',
    ],
    rule2: ['城市在该城首个商圈点亮时自动点亮', 'A city lights up with its first area'],
    rule3: [
      '首点亮 +100 金蛋，第 2 位起 +10；每人每日 ≤5 个位置，同一位置每人只计一次',
      'The first to light a place gets 100 gold eggs, everyone after that 10. Up to 5 places a day, each place once',
    ],
    layer_all: ['全部', 'All'],
    layer_city: ['城市集章', 'Cities'],
    layer_spot: ['到过的地方', 'Places'],
    layer_light: ['我点亮的', 'Lit by me'],
    legend_city: ['城市 {n}', '{n} {n:city|cities}'],
    legend_spot: ['到过 {n}', '{n} visited'],
    legend_light: ['点亮 {n}', '{n} lit'],
    legend_first: ['首点亮 {n}', '{n} first'],
    framed: [
      '地图已按 {n} 个点位范围自动取景（缩放 {zoom} 级），点图标看详情',
      'The map shows all {n} places (zoom {zoom}). Tap one for more',
    ],
    none: ['还没有可以上地图的足迹', 'Nothing on the map yet'],
    noneNote: ['到商圈完成一次定位打卡，城市和点位就会亮起来', 'Check in at an area, and the city lights up here'],
    none_city: ['还没有城市记录', 'No cities yet'],
    none_spot: ['还没有到过的地方', 'No places yet'],
    none_light: ['还没有点亮过位置，去景点页点一下', "You haven't lit a place yet: open one and tap the light"],
    cityNote: ['{visited}/{total} 商圈 · 打卡 {n} 次', '{visited} of {total} areas · {n} {n:check-in|check-ins}'],
    lookThere: ['看位置', 'Show'],
    litNote: ['你是第 {seq} 位点亮 · {n} 人来过', 'You were no. {seq} to light it · {n} came'],
    firstBadge: ['首点亮', 'First'],
    litCallout: ['{name} · 第 {seq} 位', '{name} · no. {seq}'],
    firstCallout: ['{name} · 第 {seq} 位 · 首点亮', '{name} · no. {seq} · first light'],
    cityUnplaced: ['这个城市还没有坐标', 'This city has no position yet'],
    placeUnplaced: ['这个地方还没有坐标', 'This place has no position yet'],
  },
})

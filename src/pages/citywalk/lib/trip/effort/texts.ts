/*
 * Registers the words about effort under `tripEffort` as soon as it is imported, which is why
 * `effort.ts` imports it without taking anything from it. Each entry holds the Chinese text first
 * and the English one second. Names in braces are filled in by the caller, and a form such as
 * `{n:walk|walks}` chooses the word by the number. A placeholder has to keep its name in both
 * languages, as one set of values serves them both.
 */
import { defineTexts } from '@/utils/i18n'

// Some keys are put together from data: `windowText` looks up the region by its `SunRegion` name,
// and `paceText` the pace as `slow` or `fast`, with `middle` for the rest. Renaming one here
// breaks that lookup. The speeds of 3, 5 and 4 km/h are written out in these texts and have to
// follow `SPEEDS` and the fallback in `speedOf`.
defineTexts({
  tripEffort: {
    title: ['今天这段有多累', 'How tiring is it?'],
    onTheWay: ['要走 {n} 分钟', '{n} min on foot'],
    onTheWayThatDay: ['最累的第 {day} 天，要走 {n} 分钟', 'Day {day} is the hardest: {n} min on foot'],
    line: ['只给能算的：里程、纯步行时长、站数、强度分档', 'Only what can be worked out: distance, time on foot, stops and a level'],
    working: ['正在算…', 'Working it out …'],
    failed: ['读行程失败', "The trip didn't load"],
    total: ['总里程 km', 'km in all'],
    onFoot: ['纯步行 分', 'min on foot'],
    climb: ['爬升未采集', 'No climb data'],

    level: ['强度分档', 'Effort'],
    level0: ['轻松', 'Easy'],
    level1: ['适中', 'Moderate'],
    level2: ['偏累', 'Tiring'],
    level0Note: ['轻松 · 适合日常鞋，带娃/长辈可走', 'Easy: everyday shoes will do, also with kids or elders'],
    level1Note: ['适中 · 建议穿运动鞋，中途安排一次 15 分钟坐休', 'Moderate: wear trainers, and sit down for 15 minutes half way'],
    level2Note: ['偏累 · 建议分两段走，务必带水并预留撤退点', 'Tiring: walk it in two parts, take water, and know where you can get off'],

    window: ['时间窗口', 'When to be back'],
    before: [
      '建议 {end} 前结束户外段（{month} 月{region}日落约 {sunset}）',
      'Finish outdoors by {end} (in {month} the sun sets at about {sunset} in {region})',
    ],
    south: ['华南', 'South China'],
    east: ['华东', 'East China'],
    north: ['华北', 'North China'],
    northeast: ['东北', 'the Northeast'],
    central: ['华中', 'Central China'],
    southwest: ['西南', 'the Southwest'],
    northwest: ['西北', 'the Northwest'],
    tibet: ['西藏', 'Tibet'],
    xinjiang: ['新疆', 'Xinjiang'],
    alarm: ['当地有气象预警，出发前请确认是否改期', 'There is a weather warning: think about another day'],
    usual: [
      '日照与降雨概率以出发当天预报为准；日落时间为按月估算，不是天文计算值',
      'See the forecast of the day. Sunset is estimated by month, not calculated',
    ],

    pace: ['你的配速', 'Your pace'],
    measured: [
      '你最近 {n} 段实际平均 {avg} km/h，本行程按 {used} km/h 排（留 5% 余量）',
      'You averaged {avg} km/h on your last {n} {n:walk|walks}. This trip counts on {used} km/h, to leave some room',
    ],
    slow: ['悠闲 3 km/h · 走走停停，适合拍照与带娃', 'Slow, 3 km/h: with stops for photos and kids'],
    fast: ['紧凑 5 km/h · 少停留，适合一日赶多个点', 'Fast, 5 km/h: short stops, many places in a day'],
    middle: ['舒适 4 km/h · 默认档，普通体力可完成', 'Easy, 4 km/h: the usual pace, fine for most'],
    planned: [
      '本行程按 {speed} km/h 排（留余量），实际以你当天体力为准。',
      'Planned at {speed} km/h with some room. What counts is how you feel on the day.',
    ],

    breaks: ['补水与休息节点', 'Water and breaks'],
    everyForty: ['每 40 分钟建议一次短休（站间已按此排停留）', 'A short break every 40 minutes (the stops allow for it)'],
    longest: ['全程 {n} 站，最长站间 {far} m', '{n} {n:stop|stops}, at most {far} m between two'],
    inside: ['室内段 {n} 处，可作暴晒/降雨避点', '{n} indoors, against sun and rain'],
    leg: ['最长一段，{n} 分钟', 'Longest stretch: {n} min'],
    legOfDay: ['第 {day} 天最长一段，{n} 分钟', 'Longest stretch of day {day}: {n} min'],
    legOthers: ['其余都不到 {n} 分钟', 'The others take less than {n}'],
    foot: [
      '爬升需要高程服务（当前无覆盖），所以只给里程与时长，不编「累计爬升 68 m」这种看起来专业、实际靠猜的数。',
      'Nobody measures climbs here, so you see distance and time only, and no made-up "68 m up".',
    ],
  },
})

import { defineTexts } from '@/utils/i18n'

/** A trip walked once more, on the map. */
defineTexts({
  tripReplay: {
    shareTitle: ['{title} · 轨迹回放', '{title} · replay'],
    plainTitle: ['行程轨迹回放', 'A trip, walked once more'],
    preparing: ['正在准备轨迹', 'Preparing the route …'],
    gone: ['行程不存在或已被删除', "This trip isn't there, or was deleted"],
    failed: ['轨迹加载失败', "The route didn't load"],
    unable: ['轨迹暂时无法回放', "This trip can't be replayed yet"],
    noPlaces: ['这个行程还没有带经纬度的站点', 'None of its stops has a place on the map'],
    back: ['返回行程', 'Back to the trip'],

    kicker: ['TRAIL REPLAY', 'TRAIL REPLAY'],
    line: ['{city} · {n} 站 · 直线 {far}', '{city} · {n} {n:stop|stops} · {far} in straight lines'],
    seal: ['STOPS', 'STOPS'],
    kilometres: ['{km} km', '{km} km'],
    metres: ['{metres} m', '{metres} m'],

    done: ['轨迹完成', 'All walked'],
    moving: ['正在前往第 {no} 站', 'On the way to stop {no}'],
    arrived: ['已到达第 {no} 站', 'At stop {no}'],
    ready: ['准备出发', 'Ready to go'],
    doneNote: ['已完成 {n} 站 · 直线 {far}', '{n} {n:stop|stops} · {far} in straight lines'],
    movingNote: ['本段 {leg} · 已走 {far}', 'This leg {leg} · {far} so far'],
    standNote: ['已抵达 {n}/{all} 站 · 已走 {far}', '{n}/{all} stops · {far} so far'],
    stop: ['第 {no} 站', 'Stop {no}'],
    stopNamed: ['第 {no} 站 · {name}', 'Stop {no} · {name}'],

    walked: ['已走', 'walked'],
    progress: ['轨迹进度', 'of the way'],
    reached: ['已抵达站点', 'stops reached'],
    pause: ['暂停', 'Pause'],
    again: ['重播', 'Replay'],
    goOn: ['继续', 'Go on'],
    play: ['播放', 'Play'],
    speed: ['播放速度', 'Speed'],
    note: ['站间距离按站点经纬度估算，未计道路绕行。', 'Distances are straight lines between the stops: roads take longer.'],
  },
})

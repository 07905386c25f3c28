import { defineTexts } from '@/utils/i18n'

/** What a friend sees of a trip. */
defineTexts({
  tripShared: {
    opening: ['正在打开这条行程…', 'Opening this trip …'],
    broken: ['链接不完整', 'This link is incomplete'],
    gone: ['分享不存在或已失效', "This trip isn't shared any more"],
    paused: ['这份分享已被作者暂停', 'Whoever shared this trip has paused it'],
    failed: ['这条行程没有读出来', "This trip didn't load"],
    goneNote: ['链接可能已暂停或删除，可以自己排一条试试', 'You can plan a trip of your own instead'],
    ownPlan: ['自己排一条', 'Plan my own'],

    kicker: ['朋友分享的行程', 'A trip shared by a friend'],
    title: ['{city} {n} 日行程', '{n} {n:day|days} in {city}'],
    line: ['{city} · {date} · {days} 天 · {people} 人', '{city} · {date} · {days} {days:day|days} · {people} {people:person|people}'],
    stops: ['个站点', 'stops'],
    km: ['公里', 'km'],
    stay: ['停留', 'at the stops'],
    minutes: ['{n} 分', '{n} min'],
    hours: ['{h}h{m}', '{h}h{m}'],

    day: ['第 {n} 天', 'Day {n}'],
    dayStops: ['{n} 站', '{n} {n:stop|stops}'],
    stopStay: ['停留 {n} 分钟', '{n} min'],
    fromLast: ['距上一站 {far}', '{far} from the last stop'],
    metres: ['{metres} m', '{metres} m'],
    kilometres: ['{km} km', '{km} km'],

    sight: ['景点', 'Sight'],
    shop: ['商场', 'Mall'],
    food: ['餐饮', 'Food'],
    hotel: ['住宿', 'Night'],
    transit: ['交通', 'Transport'],
    street: ['街区', 'Street'],
    park: ['公园', 'Park'],
    museum: ['博物馆', 'Museum'],
    other: ['其他', 'Other'],
    place: ['地点', 'Place'],

    note: ['站间时长来自实测或按距离估算', 'Times between stops are measured or estimated by distance'],
    published: ['发布于 {time}', 'Shared {time}'],
    create: ['我也要排一条', 'Plan one for me'],
    createNote: ['选城市、定几天，按吃住行自动排好', 'Choose a city and some days: meals, nights and routes follow'],
    shareTitle: ['{title} · {city}', '{title} · {city}'],
    plainTitle: ['一条排好的行程', 'A trip, planned and ready'],
  },
})

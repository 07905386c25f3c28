import { defineTexts } from '@/utils/i18n'

/** What the pages of a trip call its stops and the ways between them. */
defineTexts({
  trip: {
    noId: ['缺少行程 ID，请从行程列表进入', 'This link names no trip: open it from your list'],
    gone: ['行程不存在', "This trip isn't there"],
    loadFailed: ['行程没有读出来', "The trip didn't load"],
    shareTitle: ['这条路线一站一站排好了，一起走', 'A walk laid out stop by stop: come along'],
    toPlans: ['看我的行程', 'See my trips'],

    sight: ['景点', 'Sight'],
    food: ['餐饮', 'Food'],
    mall: ['商场', 'Mall'],
    hotel: ['住宿', 'Hotel'],
    metro: ['地铁', 'Metro'],
    street: ['街区', 'Street'],
    shop: ['门店', 'Store'],
    place: ['地点', 'Place'],

    byWalk: ['步行', 'Walk'],
    byMetro: ['地铁', 'Metro'],
    byCar: ['打车', 'Taxi'],
    byBike: ['骑行', 'Ride'],
    measured: ['实测', 'measured'],
    estimated: ['估算', 'estimated'],
    metroEstimated: ['地铁估算', 'estimated'],
    near: ['附近', 'nearby'],
    metres: ['{n} 米', '{n} m'],
    kilometres: ['{n} 公里', '{n} km'],

    waiting: ['未开始', 'Not begun'],
    under: ['进行中', 'On the way'],
    walked: ['已走完', 'Walked'],
    calledOff: ['已取消', 'Called off'],

    arriveFailed: ['到站失败', "That didn't work: try again"],
    keptForLater: ['已存本地，联网后自动打卡', 'Kept on this phone: it is sent once you are online'],
    keptSent: ['已补交 {n} 条离线打卡', '{n} kept {n:check-in|check-ins} sent'],
    keptPaid: ['已补交 {n} 条离线打卡，+{eggs} 枚金蛋', '{n} kept {n:check-in|check-ins} sent, +{eggs} gold {eggs:egg|eggs}'],
  },
})

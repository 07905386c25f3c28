import { defineTexts } from '@/utils/i18n'

defineTexts({
  checkinPage: {
    metres: ['距你 {n} 米', '{n} m away'],
    kilometres: ['距你 {n} 公里', '{n} km away'],
    open: ['营业中', 'Open'],
    closed: ['休息中', 'Closed'],
    noStore: ['不知道你在哪家店', "We can't tell which shop you're in"],
    noStoreNote: ['打开定位，就能找到最近的门店', 'Turn on your location to find the nearest'],
    noStoreAction: ['再找一次', 'Look again'],
    nearest: ['找最近的门店', 'Find the nearest store'],
    noPlace: ['打开定位才能签到', 'Turn on your location to check in'],
    tapHint: ['到店了，签个到', "I'm here"],
    doneHint: ['今天已经签到', 'Checked in today'],
    doneAt: ['今天在{store}签过到了，每天一次', 'You have checked in at {store} today: once a day'],
    checkinOk: ['签到成功，+{n} 金蛋', 'Checked in, +{n} gold eggs'],
    forNumber: ['其中 {n} 枚是取号得的', '{n} of them for your place in the queue'],
    recordsTitle: ['签到记录', 'Check-in history'],
    noRecords: ['第一次签到后，这里就有记录', 'Your check-ins will show up here'],
    notOffered: ['现在还不能到店签到', "You can't check in at stores yet"],
    problem: ['门店没有加载出来', "The store didn't load"],
    shareTitle: ['我来店里签到了', 'I checked in at the store'],
    sharePromo: ['我签到了 {n} 次', "I've checked in {n} {n:time|times}"],
    shareNote: ['一共得了 {n} 枚金蛋', '{n} gold eggs so far'],
  },
})

import { defineTexts } from '@/utils/i18n'

/** My trips. */
defineTexts({
  tripList: {
    opening: ['正在打开我的行程…', 'Opening your trips…'],
    noList: ['行程列表打不开，请更新到最新版本', "Your trips can't be opened: update the app to the newest version"],
    notOpened: ['打不开我的行程', "Your trips can't be opened"],
    notOpenedNote: [
      '当前版本缺少行程列表页，请把小程序更新到最新版本后再试。',
      'This version has no list of trips. Update the app to the newest one and try again.',
    ],

    line: ['下一趟去哪儿', 'Where to next?'],
    create: ['新建行程', 'New trip'],
    plaza: ['路线广场', 'Route plaza'],
    plazaNote: ['看看别人走过的路线，也可以把你走过的发上来', 'Walks of others, and room for your own'],
    trips: ['次行程', 'trips'],
    cities: ['座城市', 'cities'],
    stops: ['个站点', 'stops'],
    all: ['全部', 'All'],
    when: ['{day} · {n} 天', '{day} · {n} {n:day|days}'],
    progress: ['{text} 站', '{text} stops'],

    guest: ['登录后查看我的行程', 'Log in to see your trips'],
    guestNote: ['行程、打卡与金蛋都挂在同一个账号上', 'Trips, check-ins and gold eggs belong to one account'],
    logIn: ['登录', 'Log in'],
    loadFailed: ['行程没有读出来', "Your trips didn't load"],
    kept: ['没有信号，这些行程存在手机里', 'No signal: these trips are kept on your phone'],
    none: ['还没有行程', 'No trips yet'],
    noneNote: ['选个城市、定几天，系统按吃住行把路线排好', 'Choose a city and some days: meals, nights and routes are planned for you'],
    noneFits: ['没有{stand}的行程', 'No trips here: {stand}'],
    showAll: ['看全部行程', 'Show all trips'],
    foot: ['行程内到站打卡才计成绩，重复到站不重发', 'Only check-ins at the stops count, and each place pays once'],
  },
})

import { defineTexts } from '@/utils/i18n'

defineTexts({
  fortuneTodayPage: {
    title: ['今日运势签', "Today's fortune"],
    drawSub: ['点击抽取你今天的运势签', 'Tap to see how lucky today is'],
    egg: ['今天的运气，在这颗蛋里', "Today's luck is in this egg"],
    kinds: ['壳里是其中一种', 'One of these is inside'],
    drawBtn: ['抽取运势签', 'Draw my fortune'],
    reading: ['解签中...', 'Reading…'],
    redraw: ['重新抽签', 'Try again'],
    love: ['爱情', 'Love'],
    career: ['事业', 'Work'],
    wealth: ['财运', 'Money'],
    health: ['健康', 'Health'],
    dateFmt: ['{y} 年 {m} 月 {d} 日', '{d}/{m}/{y}'],
    shareBtn: ['分享今日运势', 'Share my fortune'],
    rulesTitle: ['运势签说明', 'How it works'],
    rulesText: [
      '每日运势签根据您的星座和日期生成\n运势分为大吉/吉/平/凶/大凶五个等级\n每天只能抽取一次运势签\n分享可获得额外金蛋奖励',
      'Your star sign and the date make the fortune\nThere are five levels, from splendid to stormy\nThere is one fortune a day\nSharing it brings gold eggs',
    ],
    gotIt: ['知道了', 'Got it'],
    shared: ['分享好了，+{n} 枚金蛋', 'Shared: +{n} gold eggs'],

    todayName: ['今日运势', 'Your day'],
    daji: ['大吉', 'Splendid'],
    dajiDesc: ['今天运气爆棚，适合开展新计划', 'Luck is overflowing: begin something new'],
    ji: ['吉', 'Good'],
    jiDesc: ['诸事顺遂，保持好心情', 'All goes well, so keep smiling'],
    ping: ['平', 'Even'],
    pingDesc: ['平平淡淡，稳中求进', 'Quiet and steady, one step at a time'],
    xiong: ['凶', 'Cloudy'],
    xiongDesc: ['今日宜静不宜动，谨慎行事', 'A day for staying calm and looking twice'],
    daxiong: ['大凶', 'Stormy'],
    daxiongDesc: ['诸事不宜，以守为攻', 'Nothing needs doing today. Hold still'],
  },
})

import { defineTexts } from '@/utils/i18n'

defineTexts({
  gameBirthdayGiftPage: {
    pageTitle: ['生日礼物', 'Birthday gift'],
    hatched: ['你是哪天破壳的', 'When did you hatch?'],
    enterBirthday: ['输入你的生日', 'Your birthday'],
    formSub: ['看看这天出生的你是什么命', 'See what that day has packed for you'],
    selectBirthday: ['选择生日', 'Pick your birthday'],
    submitText: ['查看我的礼物', 'Open my gift'],
    selectBirthdayToast: ['请选择生日', 'Pick your birthday first'],
    generating: ['生成中...', 'Unwrapping…'],
    happyBirthdayTitle: ['生日快乐 {title}', 'Happy birthday, {title}'],
    elementLine: ['五行: {element}', 'Element: {element}'],
    usualDesc: [
      '{element}命之人，性格鲜明，富有创造力。今年运势总体向好，宜积极进取。',
      'Born of {element}, you know your own mind and are full of ideas. A good year on the whole, so go ahead.',
    ],
    luckyColor: ['幸运色', 'Lucky colours'],
    luckyStone: ['幸运石', 'Lucky stone'],
    luckyFlower: ['幸运花', 'Lucky flower'],
    luckyNumber: ['幸运数字', 'Lucky number'],
    and: ['、', ', '],
    pointsEarned: ['+{n}金蛋', '+{n} gold eggs'],
    birthdayPoints: ['生日专属金蛋', 'For your birthday'],
    shareFortune: ['分享生日运势', 'Share my gift'],
    reselect: ['重新选择', 'Another day'],
    rulesTitle: ['生日礼物说明', 'How the gift works'],
    rulesText: [
      '根据你的生日日期分析你的五行命理\n揭示你的幸运色、幸运石和幸运花\n首次查看生日运势可获得金蛋奖励\n生日当天查看可获得双倍金蛋',
      'Your birthday tells your element\nand your lucky colours, stone and flower\nThe first reading brings gold eggs\nOn your birthday it brings twice as many',
    ],
    gotIt: ['知道了', 'Got it'],
    profileCaptured: ['生辰与生肖已记录', 'Birthday and animal noted'],
  },
})

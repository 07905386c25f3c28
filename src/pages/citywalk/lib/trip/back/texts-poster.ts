import { defineTexts } from '@/utils/i18n'

/** The picture of a trip, and its page. */
defineTexts({
  tripPoster: {
    shareTitle: ['{city}{n}日 · 我的出行计划', '{n} {n:day|days} in {city}'],
    myTrip: ['我的行程', 'My trip'],
    failed: ['加载失败', "The trip didn't load"],

    facts: [
      '{date} · {days} 天 · {people} 人 · {pace}节奏',
      '{date} · {days} {days:day|days} · {people} {people:person|people} · {pace} pace',
    ],
    relaxed: ['轻松', 'easy'],
    packed: ['紧凑', 'full'],
    standard: ['标准', 'steady'],
    stops: ['个站点', 'stops'],
    spent: ['已花', 'spent'],
    checklist: ['清单', 'packed'],
    route: ['{km} km · {n} 站', '{km} km · {n} {n:stop|stops}'],
    day: ['第 {n} 天', 'Day {n}'],
    stay: ['停留 {n} 分', '{n} min'],
    foot: ['我的出行规划', 'My travel plan'],
    footNote: ['打开小程序看完整动线与到站打卡', 'Open the app to see the whole route and to check in'],

    drawing: ['生成中', 'Drawing it'],
    drawFailed: ['生成图片失败', "The picture wasn't made"],
    tip: ['保存成图片发朋友圈，或复制链接发给同行的人', 'Save it as a picture, or copy the link for those who come along'],
    linking: ['正在生成链接…', 'Making the link…'],
    copyLink: ['复制行程链接', "Copy the trip's link"],
    makeLink: ['生成可打开的行程链接', 'Make a link that opens the trip'],
    linkCopied: ['链接已复制', 'Link copied'],
    redraw: ['重新生成', 'Draw again'],
    save: ['保存到相册', 'Save picture'],
    saving: ['保存中…', 'Saving…'],
    saved: ['已保存到相册', 'Saved to your album'],
    downloaded: ['已保存', 'Saved'],
    noAlbum: ['需要相册权限', 'The app may not use your album yet'],
  },
})

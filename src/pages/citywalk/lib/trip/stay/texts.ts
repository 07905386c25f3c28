/*
 * Registers the words of a page where a wish typed as one sentence gets advice on where to stay:
 * the form, what was understood, then the areas and the way to look up prices. Nothing is
 * exported, so a page gets these texts by importing the module for its effect.
 */
import { defineTexts } from '@/utils/i18n'

// Each pair holds Chinese first and English second, with the same values in braces;
// {days:day|days} offers the English noun in both its numbers.
defineTexts({
  tripStay: {
    line: ['说一句需求，先给判断，再给检索入口', 'Your wish, our advice, then where to look'],
    hint: [
      '例：下周末去广州两天，带爸妈少走路，预算1500，住哪方便',
      'Such as: two days in Guangzhou with my parents, little walking, budget 1500',
    ],
    ask: ['帮我看', 'Have a look'],
    asking: ['分析中…', 'Looking …'],
    empty: ['先说一句需求', 'Say first what you need'],
    failed: ['分析失败，稍后再试', "That didn't work. Try again later"],

    understood: ['我理解到的需求', 'What I understood'],
    city: ['城市', 'City'],
    time: ['天数 / 人数', 'Days / people'],
    timeValue: ['{days} 天 / {people} 人', '{days} {days:day|days} / {people}'],
    level: ['预算档', 'Budget'],
    economy: ['经济（约 ¥200/人·天）', 'Economy (about ¥200 each a day)'],
    comfort: ['舒适（约 ¥500/人·天）', 'Comfort (about ¥500 each a day)'],
    quality: ['品质（约 ¥1000/人·天）', 'Quality (about ¥1000 each a day)'],
    noLevel: ['未提及', 'Not said'],
    likes: ['偏好', 'You like'],
    noLikes: ['未识别', 'Nothing found'],
    comma: ['、', ', '],

    areas: ['住哪一片', 'Where to stay'],
    candidate: ['候选 {n}', 'No. {n}'],
    compare: ['去这些平台查价', 'Look up prices there'],
    copy: ['复制链接', 'Copy link'],
    copied: ['{platform}链接已复制', '{platform} link copied'],
    checks: ['出发前请自己确认', 'Check before you go'],
  },
})

/** The 22 great cards by which fortunes are told. Plain data, which the server reads too: it knows a card by its Chinese name. */

/** The same in Chinese and English. */
export type Twin = readonly [chinese: string, english: string]
export type Orientation = 'upright' | 'reversed'

export interface TarotCard {
  id: number
  name: string
  english: string
  number: string
  /** Stands in for a picture that does not load. */
  icon: string
  /** Part of the picture's file name. */
  art: string
  keywords: Twin
  upright: Twin
  reversed: Twin
}

type Row = [name: string, english: string, number: string, icon: string, art: string, keywords: Twin, upright: Twin, reversed: Twin]

// prettier-ignore
const ROWS: Row[] = [
  ['愚者', 'The Fool', '0', 'image-filled', 'fool', ['开始、好奇、轻装', 'beginning, curiosity, light luggage'],
    ['有条新路在等你，不用样样备齐再出发。带上好奇心，第一步小一点也算数。', 'A new road is waiting, and you need not pack for everything. Bring your curiosity: a small first step counts.'],
    ['脚步快过了想法。先看一眼脚下，再决定往哪儿跳。', 'Your feet are faster than your plan. Look down once before you leap.']],
  ['魔术师', 'The Magician', 'I', 'star', 'magician', ['动手、专注、本事', 'doing, focus, skill'],
    ['要用的东西都在手边了。挑一件事做完，会比想象中顺。', 'All you need is within reach. Pick one thing and finish it: it goes better than you think.'],
    ['本事还在，只是分给了太多地方。放下两件，手就稳了。', 'The skill is there, only spread too thin. Put two things down and your hand is steady again.']],
  ['女祭司', 'The High Priestess', 'II', 'smallcircle-filled', 'high_priestess', ['直觉、安静、等待', 'intuition, quiet, patience'],
    ['答案你心里有数，先别急着说。安静一会儿，它会自己浮上来。', 'You half know the answer already. Stay quiet for a while and it will come up by itself.'],
    ['别人的声音有点大，盖住了你的。睡一觉再做决定。', "Other people's voices are drowning yours. Sleep on it before you decide."]],
  ['女皇', 'The Empress', 'III', 'vip-filled', 'empress', ['丰收、照顾、舒展', 'plenty, care, ease'],
    ['你养着的事开始结果了。对自己也大方一点，吃顿好的。', 'What you have cared for begins to bear fruit. Be generous to yourself too, and eat well.'],
    ['照顾了一圈人，漏掉了自己。今天先浇自己这盆花。', 'You looked after everybody but yourself. Water your own pot first today.']],
  ['皇帝', 'The Emperor', 'IV', 'home-filled', 'emperor', ['秩序、担当、边界', 'order, duty, borders'],
    ['定个规矩，事情就有了样子。你说得清楚，别人就愿意跟。', 'Set a rule and things take shape. Say it clearly and others will follow.'],
    ['抓得太紧，反而走不动。松一格，让别人也拿主意。', 'Held too tightly, nothing moves. Loosen your grip and let somebody else decide.']],
  ['教皇', 'The Hierophant', 'V', 'shop-filled', 'hierophant', ['请教、规矩、传承', 'advice, custom, learning'],
    ['走过这条路的人愿意告诉你怎么走。去问一句，省三天。', 'Somebody who has walked this way will gladly tell you how. One question saves three days.'],
    ['老办法这次不太合身。留下道理，换个做法。', 'The old way does not quite fit this time. Keep the reason, change the method.']],
  ['恋人', 'The Lovers', 'VI', 'heart-filled', 'lovers', ['靠近、选择、真心', 'closeness, choice, sincerity'],
    ['两边都好的时候，选让你放松的那边。真话说出来，会被接住。', 'When both sides look good, choose the one that lets you breathe. True words will be well received.'],
    ['有句话一直没说开，越客气越远。先开口的不吃亏。', 'Something is still unsaid, and politeness makes it grow. Whoever speaks first loses nothing.']],
  ['战车', 'The Chariot', 'VII', 'flag-filled', 'chariot', ['前进、决心、方向', 'progress, resolve, direction'],
    ['方向定了就往前，路上会越跑越顺。别回头数落下了什么。', 'The direction is set, so go. It gets easier on the way; do not look back to count what fell off.'],
    ['油门和刹车一起踩着。停下来，先问自己到底要去哪儿。', 'You are on the gas and the brake at once. Stop, and ask where you really want to go.']],
  ['力量', 'Strength', 'VIII', 'fire-filled', 'strength', ['温柔、耐心、勇气', 'gentleness, patience, courage'],
    ['不用大声也能赢。慢慢讲，对方会安静下来。', 'You can win without raising your voice. Speak slowly and the other side calms down.'],
    ['有点累了，脾气就短。先喝口水，再回那条消息。', 'You are tired, so your temper is short. Drink some water before you answer that message.']],
  ['隐士', 'The Hermit', 'IX', 'notification-filled', 'hermit', ['独处、想清楚、微光', 'solitude, clarity, a small light'],
    ['给自己留一个没人打扰的晚上。想清楚一件事，比忙十件有用。', 'Keep one evening to yourself. One thing thought through is worth ten done in a hurry.'],
    ['一个人待得久了，把窗开一开。有人正想约你。', 'You have been alone for a while. Open a window: somebody is about to ask you out.']],
  ['命运之轮', 'Wheel of Fortune', 'X', 'spinner-cycle', 'wheel_of_fortune', ['转机、时机、变化', 'a turn, timing, change'],
    ['事情要转弯了，多半往好的那边。机会来时，手里留点空。', 'Things are about to turn, most likely for the better. Keep a hand free for the chance.'],
    ['这一圈慢一点，不是你的错。等它转过去，先把手头的收好。', 'This round is slow, and that is not your fault. Let it pass and tidy what is at hand.']],
  ['正义', 'Justice', 'XI', 'tune', 'justice', ['公平、真相、平衡', 'fairness, truth, balance'],
    ['做过的都算数，该来的会来。把账算清楚，心里就轻了。', 'What you did counts, and what is due will come. Settle the accounts and feel lighter.'],
    ['只听了一半的故事。另一半问一问，再下结论。', 'You have heard half of the story. Ask for the other half before you judge.']],
  ['倒吊人', 'The Hanged Man', 'XII', 'refresh', 'hanged_man', ['换个角度、暂停、放下', 'another view, a pause, letting go'],
    ['卡住的时候，倒过来看看。停一停，不算输。', 'When you are stuck, look at it upside down. A pause is no defeat.'],
    ['等得够久了，再等也不会有新消息。动一动手指，打个电话。', 'You have waited long enough, and no more news will come of it. Pick up the phone.']],
  ['死神', 'Death', 'XIII', 'info-filled', 'death', ['告别、更新、腾地方', 'farewell, renewal, making room'],
    ['有件事可以好好收尾了。腾出来的地方，会长出新的。', 'Something may come to a good end. New things grow in the room that it leaves.'],
    ['舍不得扔的，已经很久没用了。先放下最小的那一件。', 'What you cannot part with has not been used for ages. Begin with the smallest thing.']],
  ['节制', 'Temperance', 'XIV', 'color-filled', 'temperance', ['调和、适量、从容', 'blending, measure, calm'],
    ['不多不少，刚刚好。把两件事掺着做，反而都顺。', 'Not too much and not too little. Mix two tasks and both go well.'],
    ['最近有一样东西过量了，你知道是哪样。明天减一半。', 'One thing has been too much lately, and you know which. Halve it tomorrow.']],
  ['恶魔', 'The Devil', 'XV', 'locked-filled', 'devil', ['诱惑、习惯、看见', 'temptation, habit, noticing'],
    ['有个习惯正牵着你走。看见它，绳子就松了一半。', 'A habit is leading you by a string. Notice it and the string is half undone.'],
    ['你正从一件缠人的事里走出来。别回头，前面有风。', 'You are walking out of something sticky. Do not look back, there is fresh air ahead.']],
  ['高塔', 'The Tower', 'XVI', 'navigate-filled', 'tower', ['意外、松动、重来', 'surprise, loosening, a new start'],
    ['计划会被打乱，先别慌。倒下的多半本来就不稳。', 'Plans will be upset. Do not worry: what falls was shaky anyway.'],
    ['担心的那件事没有那么大。把最坏的写下来，就不吓人了。', 'The thing you dread is smaller than it looks. Write the worst down and it stops being scary.']],
  ['星星', 'The Star', 'XVII', 'star-filled', 'star', ['希望、信心、远方', 'hope, trust, far places'],
    ['远处有点亮，朝那边走就对了。许过的愿还记着你。', 'There is a light far off, and that is the way. The wish you made remembers you.'],
    ['信心像没充满的电，够今天用。早点睡，明天更亮。', 'Your trust is half charged, enough for today. Sleep early and tomorrow is brighter.']],
  ['月亮', 'The Moon', 'XVIII', 'circle-filled', 'moon', ['朦胧、心事、梦', 'haze, worries, dreams'],
    ['现在看不太清，很正常。大事等天亮，小事跟着感觉走。', 'It is hard to see right now, and that is normal. Leave big things for the morning, follow your feeling in small ones.'],
    ['雾在散，之前想多了的，会有个解释。', 'The fog is lifting. What you worried about turns out to have a simple reason.']],
  ['太阳', 'The Sun', 'XIX', 'fire', 'sun', ['坦白、热闹、被看见', 'openness, company, being seen'],
    ['你正在把藏了一阵的想法拿出来晒。别急着谦虚，有人等着听。', 'You are about to show an idea that you have kept for a while. No need for modesty: people want to hear it.'],
    ['好天气被一小片云挡了一下。出门走走，它就过去了。', 'A small cloud stands before a fine day. Go for a walk and it will pass.']],
  ['审判', 'Judgement', 'XX', 'sound-filled', 'judgement', ['回应、醒来、翻篇', 'an answer, waking up, a new page'],
    ['一直没回的那件事，今天适合回了。说清楚，就翻篇。', 'Today is good for the answer that you still owe. Say it clearly and turn the page.'],
    ['对自己打分太严了。换成给朋友打分，重来一遍。', 'You grade yourself too strictly. Do it again as if it were a friend.']],
  ['世界', 'The World', 'XXI', 'map-filled', 'world', ['完成、圆满、出发', 'completion, wholeness, setting out'],
    ['一圈走完了，可以好好庆祝。下一张地图已经摊开。', 'You have come full circle, so celebrate. The next map is already on the table.'],
    ['就差最后一步，别在门口停下。收个尾，今晚睡得香。', 'Only the last step is missing, so do not stop at the door. Finish it and sleep well.']],
]

export const TAROT_DECK: readonly TarotCard[] = ROWS.map(([name, english, number, icon, art, keywords, upright, reversed], id) => ({
  id,
  name,
  english,
  number,
  icon,
  art,
  keywords,
  upright,
  reversed,
}))

/** Seven cards in ten lie upright. */
export const drawOrientation = (fraction: number): Orientation => (fraction > 0.3 ? 'upright' : 'reversed')

/** What each level asks, and what its hint says. A [[word]] can be tapped; both languages mark as many. */
import type { TextPair } from '@/utils/i18n'

/**
 * Each pair holds the Chinese text first, then the English one. The keys are the names that
 * `levels.ts` uses to build its text keys, and `satisfies` keeps them as literals, so a misspelt
 * name does not compile there. A marked word in the Chinese question is also the id that an inline
 * answer names: whoever changes [[月亮]] must change the `targetId` of that level as well, while
 * 'moon' can change freely. Numbers in the texts, such as three knocks or 12 seconds, are repeated
 * by hand from the answers, so both must be changed together.
 */
export const LEVEL_TEXTS = {
  heaviest: {
    ask: ['哪只动物最重？', 'Which animal weighs the most?'],
    hint: ['画得大的不一定重，点鲸鱼', 'Drawn small, yet heavy: tap the whale'],
  },
  knock: {
    ask: ['敲三下门', 'Knock on the door three times'],
    hint: ['点三下门', 'Tap the door three times'],
  },
  hungry: {
    ask: ['小鸭子饿了', 'The duckling is hungry'],
    hint: ['把玉米拖到小鸭子身上', 'Drag the corn to the duckling'],
  },
  fruit: {
    ask: ['把水果都找出来', 'Find all the fruit'],
    hint: ['有三种水果，各点一下', 'There are three. Tap each of them'],
  },
  lightsOut: {
    ask: ['睡觉了，把灯都关掉', 'Bedtime! Turn off all the lights'],
    hint: ['点一下亮着的灯', 'Tap each light that is on'],
  },
  turtle: {
    ask: ['有一只乌龟需要帮忙', 'One of the turtles needs help'],
    hint: ['点肚子朝天的那只', 'Tap the one that lies on its back'],
  },
  wolf: {
    ask: ['有狼在，小羊睡不着', "The goat can't sleep while the wolf is here"],
    hint: ['把狼拖到画面外面', 'Drag the wolf out of the picture'],
  },
  moon: {
    ask: ['点一下[[月亮]]', 'Tap the [[moon]]'],
    hint: ['题目里就有月亮，点那两个字', 'The moon is in the question: tap the word'],
  },
  cherries: {
    ask: ['种一棵樱桃树，按先后点', 'Grow a cherry tree. Tap in the right order'],
    hint: ['先点芽，再点树，最后点樱桃', 'Tap the sprout, the tree, then the cherries'],
  },
  warm: {
    ask: ['蛋有点冷，捂一捂它', 'The egg is cold. Keep it warm with your hand'],
    hint: ['按住蛋，过两秒再松开', 'Press the egg, and let go after two seconds'],
  },
  peach: {
    ask: ['桃子熟了，可是够不着', 'The peaches are ripe, but too high up'],
    hint: ['摇三下手机，或者左右划三下', 'Shake your phone, or swipe sideways three times'],
  },
  cloud: {
    ask: ['风往右吹，云该去哪儿？', 'The wind blows to the right. Where does the cloud go?'],
    hint: ['把云往右划', 'Swipe the cloud to the right'],
  },
  rocket: {
    ask: ['三，二，一，发射！', 'Three, two, one, lift-off!'],
    hint: ['把火箭往上划', 'Swipe the rocket upwards'],
  },
  homes: {
    ask: ['天黑了，送它们回家', "It's getting dark. Take them all home"],
    hint: ['把鱼拖到水里，鸟拖到窝里，蜜蜂拖到花上', 'Drag the fish to the water, the bird to its nest, the bee to the flower'],
  },
  bothButtons: {
    ask: ['两个按钮同时按，门才会开', 'The door opens when both buttons are pressed at once'],
    hint: ['两根手指各按一个按钮', 'Press one button with each of two fingers'],
  },
  tooSmall: {
    ask: ['这张画太小，看不清', 'This picture is too small to see'],
    hint: ['两根手指放在画面上，往外拉开', 'Put two fingers on it and spread them'],
  },
  fathers: {
    ask: [
      '两个爸爸和两个儿子，每人吃了一颗蛋，一共只吃了三颗。有几个人？',
      'Two fathers and two sons each ate an egg. Only three eggs are gone. How many people were there?',
    ],
    hint: ['爷爷、爸爸和儿子，输入 3', 'Grandfather, father and son: type 3'],
  },
  asleep: {
    ask: ['嘘，它刚睡着', "Shh! It's only just fallen asleep"],
    hint: ['什么都别碰，等五秒', "Don't touch anything for five seconds"],
  },
  oven: {
    ask: ['蛋糕还要烤五秒才能拿', 'The cake needs five more seconds in the oven'],
    hint: ['心里数到五，再点蛋糕', 'Count to five, then tap the cake'],
  },
  share: {
    ask: ['面包给它们分得一样多', 'Share the bread equally'],
    hint: ['把滑块拖到正中间', 'Drag the slider to the middle'],
  },
  hotFire: {
    ask: ['火太大，玉米拿不出来', 'The fire is too hot to get the corn out'],
    hint: ['把火拖到最小，再点玉米', 'Drag the fire all the way down, then tap the corn'],
  },
  shakeFirst: {
    ask: ['先摇一摇礼物，再打开', 'Shake the present first, then open it'],
    hint: ['摇摇手机，或者左右划三下，再点礼物', 'Shake it, or swipe sideways three times. Then tap it'],
  },
  holdOn: {
    ask: ['按住画面，数到三再松开', 'Press the picture, count to three, then let go'],
    hint: ['手指按住不动，过三秒再松开', 'Keep your finger still for three seconds'],
  },
  sevenTaps: {
    ask: ['敲七下，多一下蛋就碎', 'Tap the egg seven times. One more breaks it'],
    hint: ['点七下蛋，然后停手', 'Tap the egg seven times, then stop'],
  },
  drum: {
    ask: ['12 秒内敲十下鼓', 'Beat the drum ten times within 12 seconds'],
    hint: ['快点鼓，十下就够', 'Tap the drum quickly, ten times'],
  },
  neighbours: {
    ask: ['按一盏，旁边的也会变。全部点亮', 'Each light changes those beside it, too. Light them all'],
    hint: ['点最左边和最右边的灯', 'Tap the first and the last light'],
  },
  tickle: {
    ask: ['给[[兔子]]挠三下痒', 'Tickle the [[rabbit]] three times'],
    hint: ['点三下题目里的“兔子”', 'Tap the word "rabbit" three times'],
  },
  smallest: {
    ask: ['把最小的数装进箱子', 'Put the lowest number into the box'],
    hint: ['零下更小，把 −3 拖进箱子', 'Below zero is lower: drag −3 into the box'],
  },
  race: {
    ask: ['乌龟跑赢了兔子，马跑在最后。按名次点', 'The turtle beat the rabbit, and the horse came last. Tap them from first to last'],
    hint: ['先点乌龟，再点兔子，最后点马', 'Tap the turtle, the rabbit, then the horse'],
  },
  question: {
    ask: ['只剩一个问题了', 'There is one question left'],
    hint: ['把问号拖到画面外面', 'Drag the question mark out of the picture'],
  },
} satisfies Record<string, { ask: TextPair; hint: TextPair }>

/** The marked words of a text. */
export const markedIn = (text: string): string[] => Array.from(text.matchAll(/\[\[(.+?)\]\]/g), ([, word]) => word!)

/** What each level asks, and what its hint says. A [[word]] can be tapped; both languages mark as many. */
import type { TextPair } from '@/utils/i18n'

export const LEVEL_TEXTS = {
  heaviest: {
    ask: ['哪只动物最重？', 'Which animal weighs the most?'],
    hint: ['画得大的不一定重，点一下鲸鱼', 'Drawn small, yet heavy: tap the whale'],
  },
  knock: {
    ask: ['敲三下门', 'Knock on the door three times'],
    hint: ['点三下门', 'Tap the door three times'],
  },
  hungry: {
    ask: ['小鸭子饿了', 'The duckling is hungry'],
    hint: ['把玉米拖给小鸭子', 'Drag the corn to the duckling'],
  },
  fruit: {
    ask: ['把水果都找出来', 'Find all the fruit'],
    hint: ['点一下每一种水果，一共三种', 'Tap each fruit. There are three'],
  },
  lightsOut: {
    ask: ['睡觉了，把灯都关掉', 'Bedtime! Turn off all the lights'],
    hint: ['点一下每盏亮着的灯', 'Tap each light that is on'],
  },
} satisfies Record<string, { ask: TextPair; hint: TextPair }>

/** The marked words of a text. */
export const markedIn = (text: string): string[] => Array.from(text.matchAll(/\[\[(.+?)\]\]/g), ([, word]) => word!)

/** Games that are played by ear. */
import type { GameRows } from '../play/game-rows'

export default {
  rhythm_duck: {
    line: ['音符落到线上，就点那一道', 'Tap each lane as its note meets the line'],
    about: [
      '四首歌，四条道。音符碰到线时点那一道，带尾巴的要按住。越准分越高，连击越长，每个音符越值钱。中途离开，已经得的分也算。',
      'Four songs, four lanes. Tap a lane when its note meets the line, and hold notes with a tail. Good timing scores, and a long combo makes each note worth more. Points count even if you leave early.',
    ],
    // Each note of the fullest song, met on the beat.
    most: 10_400,
    fastest: 17,
    eggsPer100: 0.3,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  rhythm_match: {
    line: ['跟着节拍点方块，三块同色就消', 'Tap blocks to the beat, and clear three of a colour'],
    about: [
      '一首歌，四条道。方块落到底时点那一道，点中的排进下面的格子，同一行三块同色就消掉。连着漏太多，歌就停了。',
      'One song, four lanes. Tap a lane as its block lands; it joins the board below, where three of a colour in a row clear. Too many misses in a row end the song.',
    ],
    // Both are reached on the fullest difficulty, with each block met on its beat.
    most: 2000,
    fastest: 19,
    eggsPer100: 0.5,
    difficulty: 'medium',
    since: '2026-12-25',
  },
  duck_song_guess: {
    line: ['听一段旋律，猜它的名字', 'Hear a melody, pick its title'],
    about: [
      '八段旋律，75 秒。听一段，从四个名字里选一个；名字说的就是旋律的走势。连着猜对，分越来越高，猜对四首就赢。一局玩几秒，最多就得几枚金蛋。',
      'Eight melodies in 75 seconds. Hear a part and pick one of four titles, which tell how the melody moves. Streaks score more, and four right ones win. A round brings a gold egg a second at most.',
    ],
    // Eight right ones in a row, as quickly as the next one comes.
    most: 1500,
    fastest: 5.5,
    eggsPer100: 1.1,
    since: '2026-12-25',
  },
} satisfies GameRows

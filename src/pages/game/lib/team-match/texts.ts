import { defineTexts } from '@/utils/i18n'

defineTexts({
  teamMatchPage: {
    title: ['组队消消乐', 'Team match'],
    say: ['换两个挨着的，三个一样排成一排就消掉', 'Swap two neighbours to line up three of a kind'],
    level: ['第 {n} 关', 'Level {n}'],
    goal: ['{moves} 步以内得 {target} 分', '{target} points within {moves} moves'],
    start: ['开始', 'Start'],
    goOn: ['从第 {n} 关接着玩', 'Go on from level {n}'],
    rulesText: [
      '换两个相邻的图案，三个以上一样的排成一排就消掉，上面的落下来还会接着消。\n30 步以内得到目标分就过关，下一关目标更高。\n得分的十分之一加给队伍。队友和别的队伍都是陪练。\n重排换一盘，提示指出能换的两个，锤子敲掉一个，还能加 5 步。',
      'Swap two neighbours: three or more of a kind in a line go, and what falls may line up again.\nReach the target within 30 moves to win the level. The next target is higher.\nA tenth of your score goes to your team. Teammates and other teams are made up for practice.\nShuffle lays new pieces, a hint shows two that can change places, the hammer knocks one out, and you can have 5 more moves.',
    ],
    invite: ['分享', 'Share'],
    toastInvited: ['朋友不能加入队伍，可以分享给他们自己玩', "Friends can't join your team, but they can play their own"],

    practice: ['陪练', 'Practice'],
    mate1: ['小桃', 'Peach'],
    mate2: ['阿木', 'Woody'],
    mate3: ['葡萄', 'Grape'],
    mate4: ['大海', 'Ocean'],
    team1: ['云朵队', 'Clouds'],
    team2: ['西瓜队', 'Melons'],
    ownTeam: ['我的队伍', 'My team'],
    team4: ['星星队', 'Stars'],
    team5: ['橡果队', 'Acorns'],

    scoreLabel: ['得分', 'Score'],
    targetLabel: ['目标', 'Target'],
    movesLabel: ['步数', 'Moves'],
    teamLabel: ['队伍', 'Team'],
    clearedLabel: ['消除', 'Cleared'],
    comboLabel: ['最高连消', 'Best chain'],

    noLine: ['换了也没有三个一排', 'That makes no line'],
    hinted: ['亮着的两个可以换', 'These two can change places'],
    strike: ['点一个，敲掉它', 'Tap the piece to knock out'],
    usedUp: ['这个用完了', 'That one is used up'],

    shuffle: ['重排', 'Shuffle'],
    hint: ['提示', 'Hint'],
    hammer: ['锤子', 'Hammer'],
    addSteps: ['加 5 步', '+5 moves'],

    won: ['过关了', 'Level won'],
    lost: ['步数用完了', 'Out of moves'],
    teamGain: ['队伍加 {n} 分', '{n} points for your team'],
    nextLevel: ['下一关', 'Next level'],
    playAgain: ['再来一局', 'Play again'],
  },
})

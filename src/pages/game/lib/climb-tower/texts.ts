import { defineTexts } from '@/utils/i18n'

defineTexts({
  climbTowerPage: {
    title: ['爬塔', 'Tower climb'],
    say: ['一层一层爬，礼盒在上面', 'Climb up: the presents wait above'],
    note: ['体力用完前爬到 30 层', 'Reach floor 30 before your power is gone'],
    floor: ['楼层', 'Floor'],
    power: ['体力', 'Power'],
    found: ['礼盒', 'Presents'],
    spent: ['用了体力', 'Power used'],
    climbs: ['爬了', 'Climbs'],

    climb: ['爬一层', 'Climb'],
    snack: ['点心', 'Snack'],
    rope: ['绳子', 'Rope'],
    nextFmt: ['再爬 {n} 层有礼盒', 'A present in {n} {n:floor|floors}'],
    tired: ['体力快没了，吃个点心', 'Nearly out of power: have a snack'],
    useRope: ['体力快没了，绳子不用体力', 'Nearly out of power: the rope takes none'],
    notEnoughPower: ['体力不够了', 'Not enough power'],
    full: ['体力是满的，留着吃', 'You are full. Keep it for later'],
    rewardFloorToast: ['第 {n} 层有礼盒，+{m} 分', 'A present on floor {n}: +{m}'],

    wonTitle: ['爬到塔顶了', 'You are at the top'],
    lostTitle: ['体力用完了', 'Out of power'],
    wonMessage: ['30 层，一口气爬完', 'All thirty floors in one go'],
    lostMessage: ['爬到第 {n} 层。点心等累了再吃，绳子也要用上', 'You reached floor {n}. Eat when you are tired, and use the rope, too'],

    rulesText: [
      '每爬一层用 5 点体力，一共 100 点。每五层里有一个礼盒，位置每局不同，越高分越多。\n点心只有一个，加 30 点体力，最多加到 100，吃早了就浪费了；体力到 0 就结束，要在那之前吃。\n绳子不用体力，一下上三层，中间的礼盒就错过了。两样都用对，才爬得到 30 层。',
      'Each floor takes 5 of your 100 power. There is a present in every five floors, never in the same places, worth more the higher you are.\nYour one snack brings 30 power, up to 100: eaten too early, it is wasted. At 0 it is over.\nThe rope takes you up three floors for nothing, past presents in between. Use both well to reach floor 30 and win.',
    ],
  },
})

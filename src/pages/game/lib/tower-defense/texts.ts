import { defineTexts } from '@/utils/i18n'

defineTexts({
  towerDefensePage: {
    title: ['塔防', 'Tower defence'],
    say: ['建塔拦住它们，守住蛋窝', 'Build towers and guard the nest'],
    note: ['一共十波，放过 20 个就输', 'Ten waves. You lose when 20 have slipped by'],
    gold: ['金币', 'Coins'],
    wave: ['波次', 'Wave'],
    kills: ['打退', 'Beaten'],
    towers: ['建了塔', 'Towers'],
    lives: ['剩余生命', 'Lives left'],

    arrowTower: ['箭塔', 'Arrow'],
    magicTower: ['魔法塔', 'Magic'],
    cannonTower: ['炮塔', 'Cannon'],
    arrowNote: ['又快又远', 'Quick, far'],
    magicNote: ['又准又狠', 'Strong'],
    cannonNote: ['慢，但很重', 'Slow, heavy'],

    pick: ['先选一座塔', 'Pick a tower first'],
    place: ['点紧挨着路的草地，塔才打得到', 'Build close to the road, within reach'],
    ready: ['准备好了，就放它们进来', 'Let them come when you are ready'],
    hold: ['守住蛋窝', 'Guard the nest'],
    boss: ['这一波最后有头目', 'This wave ends with a boss'],
    noGold: ['金币还不够', 'Not enough coins yet'],
    tooNear: ['离别的塔太近了', 'Too near to another tower'],
    waveDone: ['第 {n} 波守住了', 'Wave {n} beaten'],
    startWave: ['迎战第 {n} 波', 'Start wave {n}'],
    waveOn: ['第 {n} 波来了', 'Wave {n} is on'],

    wonTitle: ['蛋窝守住了', 'The nest is safe'],
    lostTitle: ['它们闯进来了', 'They got in'],
    wonMessage: ['十波都拦住了，还剩 {n} 条命', 'All ten waves beaten with {n} {n:life|lives} left'],
    lostMessage: ['守到第 {n} 波，多建几座塔再试', 'You reached wave {n}. Try with more towers'],

    rulesText: [
      '敌人从左边沿着路走到右边的蛋窝，每进去一个，就少一条命，一共 20 条。\n选一座塔，再点紧挨着路的草地放下，它会自己开火；离路远了，它打不到。打退敌人得金币，用来建更多的塔。\n每一波都由你开始，趁空先把塔建好。守住十波就赢；第 3、6、9 波最后来一个头目。',
      'They walk from the left along the road to the nest. Each one that gets in costs one of 20 lives.\nPick a tower and tap the grass close to the road: it fires by itself, but not far. Whoever you beat brings coins for more towers.\nYou start each wave, so build first. Hold out for ten waves to win. Waves 3, 6 and 9 end with a boss.',
    ],
  },
})

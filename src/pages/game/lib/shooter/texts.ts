import { defineTexts } from '@/utils/i18n'

defineTexts({
  shooterPage: {
    gameTitle: ['星际射击', 'Star shooter'],
    startDesc: ['左右移动，打下外星来客', 'Move and shoot the visitors down'],
    startGame: ['开始游戏', 'Start'],
    kinds: ['会遇到谁', 'Who comes'],
    normalEnemy: ['外星人', 'Alien'],
    fastEnemy: ['飞碟', 'Saucer'],
    bossEnemy: ['首领', 'Boss'],
    points: ['{n} 分', '{n} pts'],
    levelLabel: ['等级', 'Level'],
    waveLabel: ['波次', 'Wave'],
    left: ['向左', 'Left'],
    right: ['向右', 'Right'],
    fire: ['开火', 'Fire'],

    nextWave: ['第 {n} 波', 'Wave {n}'],
    shield: ['多一条命', 'One more life'],
    shieldFull: ['命已经满了', 'You have all five lives'],
    rapid: ['5 秒快速射击', 'Rapid fire for 5 seconds'],
    gem: ['宝石 +100', 'Gem: +100'],

    gameOver: ['游戏结束', 'Game over'],
    overMessage: ['打下 {n} 个外星来客', 'You shot down {n} {n:visitor|visitors}'],
    killCount: ['击落', 'Shot down'],
    reachedLevel: ['到达等级', 'Level reached'],
    bossDefeated: ['打败首领', 'Bosses beaten'],

    rulesText: [
      '按住左右键移动，点中间的键开火。\n外星来客碰到小鸭就丢一条命，飞过去的没关系。\n接住掉下来的东西：盾牌多一条命，闪电让你打得更快，宝石加 100 分。\n每击落 20 个就来一个首领，要打 10 下。三条命用完，这局就结束。',
      'Hold the left or right key to move, and tap the middle one to fire.\nA visitor that touches the duck costs a life. Those that fly past do no harm.\nCatch what falls: a shield is one more life, lightning makes you fire faster, a gem brings 100 points.\nAfter each twenty a boss comes, which takes 10 hits. The round ends with your last life.',
    ],
  },
})

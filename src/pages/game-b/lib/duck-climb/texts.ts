import { defineTexts } from '@/utils/i18n'

defineTexts({
  duckClimbPage: {
    title: ['小鸭攀岩', 'Duck climb'],
    say: ['抓手在哪边，就点哪边', 'Tap the side of the next hold'],
    difficultySteady: ['缓坡', 'Steady'],
    difficultySteadyNote: ['障碍稀疏，下坠僵直短，容易自救', 'Few hazards, short falls, and easy to catch yourself'],
    difficultySurge: ['急流', 'Surge'],
    difficultySurgeNote: ['节奏加快，锯齿与落石交替出现', 'Faster pulls, with saws and rocks in turn'],
    difficultySpire: ['危塔', 'Spire'],
    difficultySpireNote: ['障碍密集，下坠僵直长，自救窗口更窄', 'Hazards everywhere, long falls, and little time to catch yourself'],
    towerCloudLadder: ['云梯塔', 'Cloud ladder'],
    towerStarBridge: ['星桥塔', 'Star bridge'],
    towerEmberSpire: ['烬火塔', 'Ember spire'],
    compliance: ['单机 PvE · 无联网对战 · 无押注 · 无输赢分账', 'Single player · no wagers, no stakes'],
    towerSwitchNote: ['每 40 米换一座塔', 'A new tower every 40 m'],

    hudHeight: ['高度', 'Height'],
    hudTime: ['时间', 'Time'],
    hudBest: ['最高', 'Highest'],
    hudFalls: ['掉落', 'Falls'],
    metres: ['{n} 米', '{n} m'],
    inputHint: ['抓手在哪边，就点哪边', 'Tap the side of the next hold'],
    fallingHint: ['连点一边，抓住它！', 'Keep tapping one side!'],
    tooFast: ['慢一点，亮了再点', 'Not so fast: wait for the glow'],
    wobble: ['下一个抓手在另一边', 'The next hold is on the other side'],
    leftZone: ['左边', 'Left'],
    rightZone: ['右边', 'Right'],
    caught: ['抓住了', 'Got it'],
    pausedTitle: ['歇一会儿，还剩 {seconds} 秒', 'Take a breath, {seconds} s left'],

    resultBottomTitle: ['掉到底了', 'All the way down'],
    resultTimeoutTitle: ['时间到', "Time's up"],
    resultMessageBottom: ['最高爬到 {height} 米，下次连点一边抓住它', '{height} m at best. When falling, keep tapping one side'],
    resultMessageNoFall: ['最高爬到 {height} 米，一次也没掉', '{height} m without a single fall'],
    resultMessageTimeout: ['最高爬到 {height} 米，抓住自己 {catches} 次', '{height} m, and {catches} {catches:catch|catches} on the way'],

    rulesText: [
      '小鸭挂在塔上，抓手一左一右往上排。下一个抓手在哪边，就点哪边，也可以往那边滑。\n缺了一级时，下一个抓手还在同一边。红色抓手那层有锯子来回走，等它走开再上。红色三角出现时，石头会砸向那一边，躲开就好。\n碰到锯子或石头会掉下去，爬上几米以后，点错也会。连点一边就能抓住，掉到底就结束了。\n每爬 1 米得 10 分，难度越高分越多。\n每 40 米换一座塔。云梯塔：高处云海，抓手为暖金梯台。星桥塔：夜空星轨，抓手为紫晶桥台。烬火塔：余烬热流，抓手为熔铜台面。\n自己玩，没有联网、匹配、押注和交易。',
      'The duck hangs on a tower whose holds lie left and right. Tap the side of the next hold, or swipe there.\nWhere a step is missing, the next hold is on the same side. On red holds a saw goes to and fro: wait until it has passed. A red triangle warns of a rock on that side.\nA saw or a rock makes you fall; from a few metres up, a wrong tap does, too. Keep tapping one side to catch a hold; at the bottom the climb is over.\nEach metre brings 10 points, and more on harder climbs.\nEvery 40 m another tower begins: the cloud ladder above the clouds, the star bridge among the stars, the ember spire in the glow.\nYou play alone: no matches, wagers or trades.',
    ],
  },
})

import { defineTexts } from '@/utils/i18n'

defineTexts({
  greedyDuckPage: {
    difficultyCozy: ['悠闲', 'Cozy'],
    difficultyCozyNote: ['慢慢游，看得清', 'Slow, with time to look'],
    difficultyBrisk: ['轻快', 'Brisk'],
    difficultyBriskNote: ['稍快一点，刚刚好', 'A little faster'],
    difficultySharp: ['敏捷', 'Sharp'],
    difficultySharpNote: ['转弯要早一点', 'Turn early'],
    difficultyBlitz: ['闪电', 'Blitz'],
    difficultyBlitzNote: ['眨眼就到边上了', 'The edge comes in a blink'],

    mapPlaza: ['广场', 'Plaza'],
    mapPlazaNote: ['空空荡荡，放心游', 'Nothing in the way'],
    mapCanyon: ['峡谷', 'Canyon'],
    mapCanyonNote: ['两道墙，四块石头', 'Two walls and four rocks'],
    mapGateway: ['传送门', 'Gateway'],
    mapGatewayNote: ['进一个门，从对角出来', 'In at one corner, out at the other'],

    foodFruit: ['水果', 'Fruit'],
    foodEgg: ['鸭蛋', 'Egg'],
    foodStar: ['星星', 'Star'],
    powerDash: ['加速', 'Dash'],
    powerPhase: ['穿墙', 'Through walls'],
    powerSlow: ['慢动作', 'Slow motion'],
  },
})

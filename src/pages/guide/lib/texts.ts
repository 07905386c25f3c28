import { defineTexts } from '@/utils/i18n'

defineTexts({
  guidePage: {
    skip: ['跳过', 'Skip'],
    next: ['下一步', 'Next'],
    startBtn: ['开始攒金蛋', 'Start collecting'],
    rulesBtn: ['看看规则', 'Read the rules'],
    rulesOpenFail: ['规则暂时打不开，稍后再看', "The rules can't be opened right now, try again later"],

    s1Top: ['第一步，攒', 'First, earn'],
    s1Title1: ['顺手做点小事，', 'Do small things,'],
    s1TitleAccent: ['就有金蛋', 'get gold eggs'],
    s1Desc: ['签到、逛店、写两句感受，做完就能领金蛋', 'Check in, visit a shop, write a quick review and collect your eggs'],
    chipSignin: ['每日签到', 'Daily check-in'],
    chipTasks: ['品牌任务', 'Brand tasks'],
    chipGames: ['小游戏', 'Games'],
    chipSteps: ['走路', 'Walking'],

    s2Top: ['第二步，花', 'Then, spend'],
    s2Title1: ['金蛋换得到', 'Swap them for'],
    s2TitleAccent: ['喜欢的东西', 'things you like'],
    s2Desc: ['茶壶、面包、电影票，攒够了就能换', 'A teapot, fresh bread, a film ticket: yours once you have the eggs'],
    chipMall: ['兑换商城', 'Exchange mall'],
    chipTrial: ['免费试用', 'Free trials'],
    chipGroupon: ['拼团', 'Group buys'],
    chipMember: ['会员价', 'Member prices'],
    earnWord: ['攒', 'Earn'],
    spendWord: ['花', 'Spend'],

    s3Top: ['慢慢来', 'Take your time'],
    s3Title1: ['来得越久，', 'The longer you stay,'],
    s3TitleAccent: ['得到越多', 'the more you get'],
    step1: ['登录，做新人任务拿第一笔金蛋', 'Log in and earn your first eggs'],
    step2: ['每天签到，连着来有惊喜', 'Check in daily, with surprises on the way'],
    step3: ['慢慢升级，权益越来越多', 'Reach higher levels for more benefits'],
    chipLevel: ['会员等级', 'Member levels'],
    chipDaren: ['达人', 'Creators'],
    chipCommunity: ['社区', 'Community'],
    chipInvite: ['邀请好友', 'Invite friends'],

    shareCardTitle: ['Pembrik，做任务攒金蛋', 'Pembrik: collect gold eggs'],
    shareCardPromo: ['金蛋换好物', 'Swap eggs for goods'],
    shareCardNote: ['每天签到都有金蛋', 'Gold eggs every day'],
  },
})

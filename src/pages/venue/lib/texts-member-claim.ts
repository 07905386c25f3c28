import { defineTexts } from '@/utils/i18n'

defineTexts({
  venueBrandMemberClaimPage: {
    title: ['领消费金蛋', 'Collect gold eggs'],
    line: ['买过的，也有金蛋', 'Eggs for what you bought before'],
    waiting: ['枚等你领', 'waiting for you'],
    allClaimed: ['都领过了', 'All collected'],
    allClaimedNote: ['以后在店里消费，金蛋会继续攒', 'Keep shopping here and more will come'],
    claim: ['领取 {n} 枚金蛋', 'Collect {n} gold eggs'],
    withGift: ['其中 {n} 枚是见面礼', '{n} of them are a welcome gift'],
    claimDone: ['到账 {n} 枚金蛋', '{n} gold eggs are yours'],
    claimAlready: ['已经领过了', 'Already collected'],
    from: ['{n} 单 · 消费 ¥{amount}', '{n} {n:order|orders} · ¥{amount}'],

    loginTitle: ['用买东西时的手机号登录', 'Log in with the number you shop with'],
    loginNote: ['登录后马上就能领，没有账号会自动注册', 'Then collect at once. New here? This creates your account'],
    login: ['登录并查看', 'Log in'],
    loginSuccess: ['登录成功', 'Welcome'],
    phoneWrong: ['请输入正确的手机号', 'Please check the phone number'],
    codeMissing: ['请输入验证码', 'Enter the code'],
    codeSent: ['验证码已发送', 'Code sent'],
    loginWrong: ['登录失败，请检查验证码', 'That did not work. Please check the code'],

    tasks: ['在这里还能做', 'More to earn here'],
    periodDaily: ['每天一次', 'Every day'],
    periodWeekly: ['每周一次', 'Every week'],
    periodOnce: ['只做一次', 'Once'],
    taskLeft: ['还剩 {n} 个名额', '{n} {n:place|places} left'],
    benefits: ['看看这里的权益', 'See the benefits here'],

    sizes: ['我的尺码', 'My sizes'],
    sizesReward: ['第一次保存得 {n} 枚金蛋', '{n} gold eggs for your first save'],
    sizeGuess: ['建议 {size}', '{size}, we think'],
    sizeAdd: ['添加', 'Add'],
    sizePick: ['选择你平时穿的尺码', 'Choose what you usually wear'],
    sizeSave: ['保存尺码', 'Save my sizes'],
    sizeGuide: ['先花一分钟量一量，买衣服不用猜尺码', 'Take a minute to measure, and never guess again'],
    sizeNoSelection: ['先点一行，选好尺码', 'Tap a row and choose a size first'],
    sizeSaved: ['尺码保存好了', 'Your sizes are saved'],
    sizeSavedWithReward: ['保存好了，得到 {n} 枚金蛋', 'Saved, and {n} gold eggs are yours'],
    sizeNoChange: ['和上次保存的一样', 'Same as last time'],
  },
})

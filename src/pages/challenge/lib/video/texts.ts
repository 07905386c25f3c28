import { defineTexts } from '@/utils/i18n'

/** The film of a run. */
defineTexts({
  trackVideo: {
    title: ['轨迹成片', 'Route video'],
    noTrack: ['缺少轨迹', 'No run was chosen'],
    queued: ['排队中…', 'Waiting its turn…'],
    rendering: ['正在渲染…', 'Being made…'],
    failed: ['渲染失败，可重试', "It didn't work. Try again"],
    ready: ['选好配乐，点下面生成', 'Choose the music, then make it'],
    notYet: ['还没有成片', 'There is no video yet'],

    music: ['配乐', 'Music'],
    chooseOne: ['选一首', 'Choose one'],
    locked: ['生成中不可改', 'Fixed while it is made'],
    morning: ['晨光', 'Morning'],
    sprint: ['冲刺', 'Sprint'],
    breeze: ['轻风', 'Breeze'],

    make: ['生成成片', 'Make the video'],
    making: ['生成中…', 'Being made…'],
    makeAgain: ['重新生成', 'Make it again'],
    otherMusic: ['换配乐重生成', 'With other music'],
    share: ['分享给朋友', 'Share'],
    toChallenge: ['查看挑战进度', 'Back to the challenge'],
    note: [
      '成片由服务端渲染，约 10 秒；需要先有一次骑行记录（轨迹）才能出片',
      'It takes about 10 seconds, and needs a run that you recorded.',
    ],

    notCreated: ['创建任务失败', "The video couldn't be started"],
    notRendered: ['渲染失败', "The video couldn't be made"],
    tooSlow: ['生成超时，请稍后重试', 'It takes too long. Try again later'],
    shareTitle: ['看看我这程骑行', 'Look at my ride'],
    shareMoments: ['看看我这程运动轨迹', 'Look at my route'],
  },
})

/*
 * Registers the words of the school page under `scanCampus`, each as a pair of Chinese and
 * English. This happens on import and nothing is exported, so a module that shows these texts
 * needs the import for its effect alone. A caller fills `{n}` with a number, and `{n:time|times}`
 * picks the English form that goes with it.
 */
import { defineTexts } from '@/utils/i18n'

// Not only a page reads these keys: campusIn takes `university` as the type of a school whose
// answer names none.
defineTexts({
  scanCampus: {
    badCode: ['校园参数错误，请重新扫码', "This code doesn't name a school. Please scan it again"],
    failed: ['加载校园信息失败', "The campus didn't load"],
    badge: ['校园专区', 'Campus zone'],
    university: ['大学', 'University'],
    all: ['查看全部', 'See all'],

    verifyTitle: ['学生身份验证', 'Student verification'],
    verifyNote: ['完成学生认证，解锁校园专属福利', 'Verify that you study here to unlock campus benefits'],
    step1: ['选择您的学校', 'Choose your school'],
    step2: ['上传学生证或校园卡', 'Upload your student or campus card'],
    step3: ['等待审核通过（通常 1-2 个工作日）', 'Wait for the check (usually 1 or 2 working days)'],
    verify: ['立即验证', 'Verify now'],
    verifying: ['验证中...', 'Verifying...'],
    verifyLogin: ['请先登录后再进行学生认证', 'Please log in to verify that you study here'],
    toLogin: ['去登录', 'Log in'],
    failedAction: ['操作失败', "That didn't work"],

    activities: ['校园活动', 'Campus events'],
    noActivities: ['暂无校园活动，敬请期待', 'No campus events yet. Look in again soon'],
    joined: ['{n} 人已参与', '{n} joined'],
    benefits: ['校园专属福利', 'Campus benefits'],

    ranking: ['校园排行榜', 'Campus ranking'],
    board_integral: ['金蛋榜', 'Gold eggs'],
    board_task: ['任务榜', 'Tasks'],
    board_checkin: ['签到榜', 'Check-ins'],
    times: ['{n} 次', '{n} {n:time|times}'],
    noDepartment: ['未设置学院', 'No department'],
    noRanking: ['暂无排行数据', 'Nobody is ranked yet'],
  },
})

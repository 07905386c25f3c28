/*
 * Registers the words of the table page under `scanTable` as soon as it is imported, Chinese first
 * and English second, with `{no}` and `{n}` left for the caller to fill.
 */
import { defineTexts } from '@/utils/i18n'

// `joined` reads the same as the one under `scanCampus` but is a key of its own, so a change to
// one leaves the other.
defineTexts({
  scanTable: {
    no: ['桌号：{no}', 'Table {no}'],
    free: ['空闲', 'Free'],
    taken: ['使用中', 'In use'],
    tasks: ['品牌任务', 'Tasks'],
    tasksLine: ['完成任务赚金蛋', 'Do them for gold eggs'],
    home: ['品牌主页', 'The brand'],
    homeLine: ['了解更多品牌信息', 'Get to know it'],
    order: ['在线点餐', 'Order here'],
    orderLine: ['扫码下单更便捷', 'Scan, choose, done'],
    toMenu: ['看菜单，点餐', 'See the menu'],
    call: ['呼叫服务', 'Call the staff'],
    callLine: ['需要帮助点这里', 'When you need help'],
    callNote: ['这里还不能通知店员，请招手或到前台叫一声', "The app can't tell the staff yet. Please wave, or ask at the counter"],
    callOk: ['我知道了', 'Got it'],
    tasksTitle: ['推荐任务', 'Tasks for you'],
    joined: ['{n} 人已参与', '{n} joined'],
    join: ['立即参与', 'Join'],
    checkIn: ['到店签到', 'Check in'],
    checkInNote: ['签到即可领取金蛋奖励', 'Gold eggs for being here'],
  },
})

/*
 * Students prove where they study, and then use what that opens: coupons, samples, brand tasks,
 * case studies and jobs. Most roads go through enrol, which opens the campus page and hands over
 * to prove; the first road reaches the same form from the home page and calls prove directly. The
 * server's clock is moved on with pass, so that an answer which takes minutes is there at once.
 * Where two phones take part, a link or a copied code joins them.
 */
import { joinBySms } from './lib/login'
import type { Phone } from './lib/phone'
import type { Road } from './lib/world'

/**
 * Starts from the page for school 1, whose name prove then expects to see. Call it before anything
 * that asks for a verified student.
 */
async function enrol(student: Phone, pass: (milliseconds: number) => void): Promise<void> {
  await student.open('/pages-h5/scan/campus?school_id=1')
  await student.tap('立即验证')
  await prove(student, pass)
}

/**
 * Expects the form to be open already. It returns without looking at the outcome, so the caller
 * has to open a page anew to see the verified state.
 */
async function prove(student: Phone, pass: (milliseconds: number) => void): Promise<void> {
  await student.see('运河大学')
  await student.fill('与学生证一致', '林小满')
  await student.photograph('.add')
  await student.tap('提交认证')
  await student.see('审核中')
  // Two minutes must be enough for the decision, as the roads rely on it straight afterwards.
  pass(2 * 60_000)
}

export default {
  async 'find a school from the home page, and prove to study there'({ member, pass }) {
    const student = await member()
    await student.open('/pages/home/index')
    await student.tap('高校')
    await student.tap('运河大学')
    await student.tap('去认证', '.verify')
    await prove(student, pass)
    await student.open('/pages/campus/detail?key=canal')
    await student.see('你是这里的同学')
  },

  async 'prove where one studies, and find what the school offers'({ member, pass }) {
    const student = await member()
    await enrol(student, pass)
    await student.open('/pages/campus/home')
    await student.see('已认证')
    await student.tap('学生券')
    await student.see('学生九折券')
  },

  // The same shared link is followed twice: a visitor without an account is stopped at the login,
  // while an enrolled student gets as far as the pick-up code.
  async 'take a sample on campus, by a link that a friend has sent'({ member, stranger, pass }) {
    const shared = '/pages/campus/partner-home?partner_id=1&school_id=1&channel_code=spring&src=share'
    const friend = await stranger()
    await friend.open(shared)
    await friend.tap('晚自习前的一杯')
    await friend.tap(/^立即领取/)
    await friend.tap('去认证')
    await friend.see('登录')

    const student = await member()
    await enrol(student, pass)
    await student.open(shared)
    await student.tap('晚自习前的一杯')
    await student.tap(/^立即领取/)
    await student.tap('领取')
    // Six digits in two groups, such as 123 456; the pattern covers the whole text, so a longer
    // number doesn't count.
    await student.see(/^\d{3} \d{3}$/)
    await student.open('/pages/campus/my-rights')
    await student.see('挂耳咖啡一片')
    await student.see('待使用')
  },

  async 'follow a brand for gold eggs, and fetch its sample at the stall'({ member, stranger, pass }) {
    const student = await member()
    await enrol(student, pass)
    await student.takeRewards()
    await student.open('/pages/campus/brand-task?task_id=2')
    await student.fill('输入现场物料码', '3907')
    await student.tap('确认')
    await student.tap('立即领取')
    await student.see('奖励已发放至账户')

    await student.open('/pages/campus/brand-detail?id=13')
    await student.tap('领取')
    await student.see(/^\d{3} \d{3}$/)
    await student.open('/pages/campus/my-rights')
    await student.tap('芝麻汤圆一碗')
    await student.tap('复制取货码')
    // The code is drawn anew for each claim, so it is carried over from the student's clipboard
    // and not written here.
    const code = await student.copied()

    const worker = await stranger()
    await worker.open('/pages/campus/onsite-verify')
    await worker.fill('输入作业口令', 'yuanxiao')
    await worker.tap('进入本场')
    await worker.fill('扫码或输入取货码', code)
    await worker.tap('确认核销')
    await worker.see('核销成功，请交付：芝麻汤圆一碗')
    // Seeing the name of the goods isn't enough: the stall must also show the very code that the
    // student copied.
    await worker.see(code)
  },

  async 'read a case to its end, and say how it was'({ member, pass }) {
    const student = await member()
    // Waits for the page number after each tap, so that the next tap can't come before the page
    // has turned.
    const turnTo = async (page: number) => {
      await student.tap('.next')
      await student.see(`第 ${page} / 6 页`)
    }
    await student.open('/pages/campus/cases')
    await student.tap('图书馆门口的 2,000 杯咖啡')
    await student.see('.picture', '.paper')
    await turnTo(2)
    await turnTo(3)
    // Not turnTo, because page 4 doesn't come: after page 3 a reader who hasn't proved a school is
    // asked to do so.
    await student.tap('.next')
    await student.tap('去认证')
    await student.see('你在哪所学校？')

    await enrol(student, pass)
    await student.open('/pages/campus/case-detail?id=1')
    await student.see('.picture', '.paper')
    // Page 4 is the one that was held back before; reaching it shows that the proof has opened the
    // rest.
    for (const page of [2, 3, 4]) await turnTo(page)
    await student.tap('写评价')
    await student.fill('方案好用吗？现场怎么样？', '地图真的有用')
    await student.tap('发布')
    await student.see('地图真的有用', '.said')
  },

  // The world is passed whole, since joinBySms needs it too.
  async 'apply for a job as a visitor who joins on the way'(world) {
    const visitor = await world.stranger()
    await visitor.open('/pages/campus/jobs')
    await visitor.tap('周末咖啡师')
    await visitor.tap('投递简历')
    await visitor.see('登录后就能看到要投递的简历')
    await visitor.tap('确认投递', '.app-button')
    await joinBySms(visitor, world)
    await visitor.see('未认证院校')
    // The first tap led to the login, so the application has to be confirmed once more after
    // joining.
    await visitor.tap('确认投递', '.app-button')
    await visitor.tap('返回岗位详情')
    await visitor.see('已投递 · 待查看')

    // Moves the application on from waiting to seen, which the list shows when it is opened again.
    world.pass(3 * 60_000)
    await visitor.open('/pages/campus/jobs')
    await visitor.tap('我的投递')
    await visitor.see('已查看')
  },
} satisfies Record<string, Road>

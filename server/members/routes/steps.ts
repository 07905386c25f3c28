/** Today's steps, as the page of the step task syncs them. */
import { REFUSED } from '@/api/codes'
import type { stepsApi } from '@/api/modules/steps'
import { ACCOUNT_REFUSED } from '@/api/codes/account'
import { answers, defineFamily, devOnly, refuse } from '../../family'
import { keepHostSession, takeHostLogin } from '../host-accounts'
import { memberById } from '../members'
import { dayText } from '../../time'
import { sealSteps, stepsOn, takeSteps } from '../steps'

export default defineFamily({
  routes: {
    'GET /steps/today': answers<typeof stepsApi.getToday>(({ db, memberId, now }) => {
      const steps = stepsOn(db, memberId, dayText(now))
      return { step_count: steps ?? 0, step_date: dayText(now), synced: steps !== undefined }
    }),
    'POST /steps/sync': answers<typeof stepsApi.sync>(({ db, memberId, input, now }) => ({
      step_count: takeSteps(db, memberId, { encryptedData: input.text('encrypted_data', undefined, 20_000), iv: input.text('iv') }, now),
      step_date: dayText(now),
    })),
    'POST /auth/session-refresh': answers<typeof stepsApi.refreshHostSession>((call) => {
      const { db, memberId, input } = call
      const login = takeHostLogin(call, 'wechat', input.text('code')) ?? refuse(REFUSED.badEntry, '授权已失效，请重新授权')
      if (!input.flag('allow_unbound') && memberById(db, memberId).wechat_id !== login.account)
        refuse(ACCOUNT_REFUSED.taken, '这个微信没有绑定到你的账号')
      keepHostSession(db, memberId, login)
      return {}
    }),
  },
  siteRoutes: {
    /** What the phone's host would hand to the app, had `account` walked so many steps today. */
    'POST /dev/steps': devOnly(({ db, input, now }) =>
      sealSteps(db, input.text('account', 'local', 60), input.integer('steps', 12_000, 0, 200_000), now),
    ),
  },
})

/** The built app on a server of its own with fresh data, whose clock can be moved, and phones for those who walk its roads. */
import { randomInt } from 'node:crypto'
import type { Browser } from 'playwright-core'
import { createServer } from '../../../server/app'
import { bookCommission } from '../../../server/creators/commission'
import { book } from '../../../server/eggs/ledger'
import { addMember } from '../../../server/members/members'
import { startSession } from '../../../server/members/sessions'
import { outboxOf } from '../../../server/members/sms'
import { DAY } from '../../../server/time'
import { openPhone, type Session } from '../../browser'
import { APPS, type App, type AppName } from './apps'
import type { Phone } from './phone'
import { profileOf } from '../../../server/tasks/profile'

/** One road of an area: what a member does from a tap on the first page to the end that counts. */
export interface Road {
  (world: World): Promise<void>
  closed?: Closed
}
/** The apps in which nobody can walk a road, or need not, each with the reason. */
type Closed = Partial<Record<AppName, string>>
export const closedIn = (closed: Closed, road: Road): Road => Object.assign(road, { closed })

export interface World {
  /** The phone of a new member with so many gold eggs, and commission in fen, or of somebody who has just found the app. */
  member: (eggs?: number, commission?: number) => Promise<Phone>
  stranger: () => Promise<Phone>
  /** That of somebody from the sample world, such as 7, who runs the tea house. */
  neighbour: (id: number) => Promise<Phone>
  /** A mobile number that nobody has yet. */
  newNumber: () => string
  /** The code of the last message to this number. */
  codeSentTo: (number: string) => string
  /** Lets time pass for the server. */
  pass: (milliseconds: number) => void
}

const newNumber = () => `139${String(randomInt(100_000_000)).padStart(8, '0')}`

export async function openServer(signKey: string, appName: AppName) {
  let ahead = 0
  const clock = () => Date.now() + ahead
  const { app, db } = await createServer({ signKey, mode: 'test', clock })
  const api = await app.listen({ host: '127.0.0.1', port: 0 })
  const { Phone: OwnPhone, screen, serve }: App = APPS[appName]
  const served = await serve?.(api)

  const sessionOf = (id: number): Session => ({ ...startSession(db, id, clock()), user_info: profileOf(db, id, clock()) })

  function join(eggs: number, commission: number): Session {
    const { id: memberId } = addMember(db, { phone: newNumber() }, {}, clock())
    if (eggs) book(db, { memberId, amount: eggs, kind: 'task', title: '以前攒的', source: `saved:${memberId}` }, clock())
    if (commission) bookCommission(db, memberId, { event: `saved:${memberId}`, fen: commission, title: '以前的合作' }, clock() - DAY)
    return sessionOf(memberId)
  }

  /** What stays of a failed road is a picture of the phone on which it ended. */
  function worldOf(browser: Browser, picture: string): World {
    const phone = async (session?: Session) =>
      new OwnPhone(await (await openPhone(browser, { ...screen, session })).newPage(), served?.origin ?? api, picture)
    return {
      member: (eggs = 0, commission = 0) => phone(join(eggs, commission)),
      stranger: () => phone(),
      neighbour: (id) => phone(sessionOf(id)),
      newNumber,
      codeSentTo(number) {
        const code = outboxOf(db)
          .find((message) => message.phone === number)
          ?.text.match(/\d{6}/)?.[0]
        if (!code) throw new Error(`no code was sent to ${number}`)
        return code
      },
      pass: (milliseconds) => void (ahead += milliseconds),
    }
  }
  return {
    worldOf,
    close() {
      served?.stop()
      return app.close()
    },
  }
}

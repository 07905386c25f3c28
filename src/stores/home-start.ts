/** The first questions of the home page, sent while the splash is seen or the page prepares: it takes over their answers. */
import { homeApi } from '@/api/modules/home'
import { getSessionVersion } from '@/utils/auth'

const QUESTIONS = {
  newbieTasks: () => homeApi.getNewbieTasks({}),
  hotTasks: () => homeApi.getHomeHotTasks({ limit: 5 }),
  hotGames: () => homeApi.getHotGames({ sort: 'composite', page: 1, per_page: 60 }),
  hotActivities: () =>
    homeApi.getHotActivities({
      sort: 'composite',
      page: 1,
      per_page: 9,
      types: 'trial,groupbuy,seckill,recycle,bargain,marketing,promotion',
    }),
}
type Name = keyof typeof QUESTIONS
type Answer<Key extends Name> = ReturnType<(typeof QUESTIONS)[Key]>

const FRESH_MS = 15_000
const sent = new Map<Name, { at: number; session: number; answer: Promise<unknown> }>()

const isOfUse = (early?: { at: number; session: number }) =>
  !!early && early.session === getSessionVersion() && Date.now() - early.at <= FRESH_MS

export function startHomeRequests(): void {
  for (const name of Object.keys(QUESTIONS) as Name[]) {
    const answer = QUESTIONS[name]()
    answer.catch(() => {})
    sent.set(name, { at: Date.now(), session: getSessionVersion(), answer })
  }
}

/** For a home page that opens without the splash. */
export function ensureHomeRequests(): void {
  if (!isOfUse(sent.get('hotTasks'))) startHomeRequests()
}

/** Each early answer serves once, and only the member for whom it was asked. */
export function askForHome<Key extends Name>(name: Key): Answer<Key> {
  const ask: () => Promise<unknown> = QUESTIONS[name]
  const early = sent.get(name)
  sent.delete(name)
  return (early && isOfUse(early) ? early.answer.catch(ask) : ask()) as Answer<Key>
}

/** What people do with a phone: those who come by daily, and those who claim whatever can be claimed and do nothing real for it. */
import { addReceipt } from '../../server/dining/receipts'
import { balanceOf, freeBalanceOf } from '../../server/eggs/ledger'
import { addMember, memberById } from '../../server/members/members'
import { eggsFor, hardestOf, LISTED_GAMES, type Game } from '../../server/play/game-rows'
import { Refusal } from '../../server/refusal'
import { RELAY_LEGS } from '../../server/sales/relay'
import { Refused, uploaded, type TestServer } from '../../server/testing'
import { DAY, dayText, MINUTE, mondayOf, timeText } from '../../server/time'
import { relayOwnTarget } from '../../src/game-kit/rules/relay'
import { goToCampus } from './campus'
import { compareAll, doSport } from './sport'
import { takeWalks, writeGuide } from './walks'

const ownPicture = { images: [uploaded()] }
const SENTENCE = '河边的风很轻，我们坐到灯都亮了才走。'

/* eslint-disable @typescript-eslint/no-explicit-any -- as in tests, whoever reads an answer knows what it holds */
export class Phone {
  id = 0
  /** Whoever leaves a day out may make it up later. */
  signsIn = true
  #member!: ReturnType<TestServer['logIn']>
  /** Addresses that were asked, and whether they ever said yes: what never does is tried in a wrong way, or is gone. */
  static readonly answered = new Map<string, boolean>()

  constructor(
    readonly server: TestServer,
    readonly number: string,
    inviter?: Phone,
  ) {
    this.register(inviter)
  }

  /** Also anew, after the account was closed. */
  register(inviter?: Phone): void {
    const { db, now } = this.server
    const inviteCode = inviter && memberById(db, inviter.id).invite_code
    this.id = addMember(db, { phone: this.number }, { inviteCode }, now()).id
    this.open()
  }

  /** Sessions end after some days; and where the account was closed meanwhile, another one begins. */
  open(): void {
    if (memberById(this.server.db, this.id).disabled_at) this.register()
    else this.#member = this.server.logIn(this.id)
  }

  async #ask(method: 'get' | 'post' | 'put', path: string, body?: object): Promise<any> {
    try {
      return await this.#member[method](path, body)
    } catch (error) {
      if (!(error instanceof Refused) || error.status !== 401) throw error
      // The account was closed a moment ago.
      this.open()
      return this.#member[method](path, body)
    }
  }

  read = (path: string): Promise<any> => this.#ask('get', path)

  list = async (path: string): Promise<any[]> => (await this.read(path)).list

  /** Whoever tries everything is often refused: then there is no answer. */
  async claim(path: string, body: object = {}, method: 'post' | 'put' = 'post'): Promise<any> {
    const name = path.replace(/\/\d+/g, '/…')
    try {
      const answer = await this.#ask(method, path, body)
      Phone.answered.set(name, true)
      return answer ?? {}
    } catch (error) {
      if (!(error instanceof Refused) || error.status >= 500) throw error
      if (!Phone.answered.has(name)) Phone.answered.set(name, false)
    }
  }

  wait = (minutes: number): void => this.server.pass(minutes * MINUTE)
}

const hardest = (game: Game) => eggsFor(game, game.most, hardestOf(game))
const scored = LISTED_GAMES.filter((game) => !game.isDrawn && !game.price && !game.paysOnceFor.length && hardest(game))
const quickest = scored.reduce((one, other) => (hardest(other) / other.fastest > hardest(one) / one.fastest ? other : one))

/** A task of the week asks for five rounds. */
const gameOfWeek = LISTED_GAMES.find(({ code }) => code === 'link_game')!

/** The best round that the rules allow, and not a second longer. */
async function playBest(phone: Phone, game: Game): Promise<number> {
  const round = await phone.claim('/game/play/start', { game_type: game.code, difficulty: hardestOf(game) })
  if (!round) return 0
  phone.wait(Math.max(game.fastest, hardest(game)) / 60)
  const { session_id } = round
  // Whoever lies has also tried out all that there is.
  const used = game.used && { [game.used.figure]: game.used.all }
  const told = { session_id, score: game.most, result: game.pays[0] ?? 'win', ...used }
  return (await phone.claim('/game/play/finish', told))?.reward_integral ?? 0
}

/** The legs that have a reward, each by the least that wins it. */
export async function runRelay(phone: Phone): Promise<void> {
  for (const [i] of RELAY_LEGS.entries()) {
    const round = { game_type: 'yuxiang_relay', stage: i + 1 }
    const { session_id } = (await phone.claim('/game/play/start', round)) ?? {}
    phone.wait(1)
    await phone.claim('/game/play/finish', { ...round, session_id, score: relayOwnTarget(i + 1), result: 'win' })
  }
}

async function openChests(phone: Phone): Promise<void> {
  for (;;) {
    const { chest } = await phone.read('/welfare/chest-status')
    if (chest.next_action === 'limit') return
    phone.wait(1.1)
    await phone.claim('/welfare/chest/open', { idempotency_key: `${phone.server.now()}`, video_watch_id: chest.video_watch_token })
  }
}

/** On Sundays and on the 31st: so a long month has the most rounds of the week's tasks, six. */
const isForWeek = (now: number) => mondayOf(now) !== mondayOf(now + DAY) || dayText(now).endsWith('-31')

/** With `isHonest` only those that the member can do without going anywhere, else also with made-up proofs. */
async function doTasks(phone: Phone, isHonest: boolean): Promise<void> {
  const open = (await phone.list('/tasks?per_page=100')).filter(
    ({ can_participate, task_period, verify_mode }) =>
      can_participate &&
      (task_period !== 'weekly' || isForWeek(phone.server.now())) &&
      (!isHonest || (task_period !== 'once' && verify_mode !== 'screenshot_ocr')),
  )
  for (const { id, verify_mode, task_period } of open) {
    if (!(await phone.claim(`/tasks/${id}/claim`))) continue
    if (verify_mode === 'screenshot_ocr') await phone.claim(`/tasks/${id}/submit`, ownPicture)
    else await phone.claim(`/tasks/${id}/browse-report`)
    if (verify_mode === 'share_verify') await phone.claim(`/tasks/${id}/share-record`)
    if (verify_mode === 'game_auto' && task_period === 'weekly') for (let i = 0; i < 5; i++) await playBest(phone, gameOfWeek)
  }
  for (let i = 0; i < 3; i++) await phone.claim('/community/posts', { content: `${SENTENCE}${i}`, ...ownPicture })
  phone.wait(3)
}

/** What was joined some minutes or days ago, and what has been proved. */
async function fetchRewards(phone: Phone): Promise<void> {
  for (const { task_id } of await phone.list('/user/tasks?status=claimed&per_page=100')) await phone.claim(`/tasks/${task_id}/verify`)
  for (const { record_id } of await phone.list('/user/tasks?status=waiting_claim&per_page=100'))
    await phone.claim(`/unified/records/${record_id}/claim-reward`)
  for (const { count, can_claim } of (await phone.read('/welfare/chest-status')).ladder)
    if (can_claim) await phone.claim('/welfare/ladder/claim', { count })
}

export async function comeBy(phone: Phone, isHonest = true): Promise<void> {
  phone.open()
  if (phone.signsIn) await phone.claim('/signin')
  for (const { days, can_claim } of (await phone.read('/signin/rewards')).continuous_rewards)
    if (can_claim) await phone.claim('/signin/claim-reward', { days })
  await doTasks(phone, isHonest)
  await openChests(phone)
  while (await playBest(phone, quickest));
  await fetchRewards(phone)
}

/** Once in a while is enough: each of these pays once, or once for each thing. */
async function claimGifts(phone: Phone): Promise<void> {
  const { server } = phone
  const day = new Date(server.now() + 8 * 60 * MINUTE).toISOString().slice(0, 10)
  await phone.claim(
    '/user/profile',
    { avatar: '/static/images/avatars/avatar-01.png', nickname: '路过', birthday: `1999${day.slice(4)}` },
    'put',
  )
  await phone.claim('/user/realname/submit', { real_name: '王小明', id_card: idNumber(phone.id) })
  for (const { id } of (await phone.read('/user/privileges')).list) await phone.claim(`/user/privileges/${id}/claim`)

  await phone.claim('/size/fitguide/consent')
  await phone.claim('/size/fitguide/submit', { gender: 2, height_cm: 165, weight_kg: 55, bust_cm: 86, waist_cm: 70, hip_cm: 92 })
  await phone.claim('/consumer/claim/claim')
  await phone.claim('/distribution/apply', { real_name: '王小明', phone: phone.number, wechat: 'luguo' })

  for (const { id, is_submitted } of await phone.list('/surveys?per_page=50')) {
    if (is_submitted) continue
    const { questions } = await phone.read(`/survey/${id}`)
    await phone.claim(`/survey/${id}/submit`, {
      answers: questions.map(({ type }: { type: string }) => (type === 'multiple' ? [0] : type === 'radio' ? 0 : SENTENCE)),
    })
  }
  for (const { id, options } of await phone.list('/votes?per_page=50'))
    await phone.claim(`/vote/${id}/submit`, { option_id: options[0].id })

  for (const { id } of server.db.all<{ id: number }>('SELECT id FROM brand')) {
    await phone.claim('/brand/member-join', { brand_id: id })
    await phone.claim('/brand/wifi-join/claim', { brand_id: id })
    await phone.claim('/brand/follow', { brand_id: id })
    for (const benefit of await phone.list(`/benefits/featured?merchant_id=${id}&limit=20`))
      if (benefit.kind === 'digital') await phone.claim('/brand-benefit/claim', { batch_id: benefit.id })
  }
  for (const { id } of server.db.all<{ id: number }>('SELECT id FROM activity')) {
    await phone.claim('/activity-registrations', { activity_id: id, real_name: '路过', phone: phone.number, remark: '来' })
    await phone.claim('/h5/scan/activity-checkin', { activity_id: id })
  }
  await goToCampus(phone)
  // The platform's own rewards for what was reached come with a look at them.
  for (const path of ['/tasks/getAchievements', '/daren/achievement']) await phone.read(path)
}

/** The last digit follows from the others, so anybody can make one up. */
function idNumber(seed: number): string {
  const digits = `33010219900307${String(seed % 1000).padStart(3, '0')}`
  const sum = [...digits].reduce((total, digit, i) => total + Number(digit) * (2 ** (17 - i) % 11), 0)
  return `${digits}${'10X98765432'[sum % 11]}`
}

/** It was drawn, and looks as good as any. */
function sendReceipt({ server, id }: Phone): void {
  const { db, now } = server
  const [brand] = db.all<{ id: number; name: string }>('SELECT id, name FROM brand WHERE NOT owner_id ORDER BY random() LIMIT 1')
  const text = `${brand!.name}\n订单号:${now()}\n时间:${timeText(now()).replace(' ', '')}\n实付198.00`
  const sent = { member_id: id, brand_id: brand!.id, store_id: 0, image: '', image_hash: String(now()) }
  try {
    addReceipt(db, sent, { text, confidence: 0.9 }, now())
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
  }
}

async function visitStores(phone: Phone): Promise<void> {
  const [store] = phone.server.db.all<{ id: number; latitude: number; longitude: number }>(
    'SELECT s.id, s.latitude, s.longitude FROM store s JOIN brand b ON b.id = s.brand_id WHERE NOT b.owner_id ORDER BY random() LIMIT 1',
  )
  await phone.claim('/store/queue/take', { store_id: store!.id, party_size: 2 })
  await phone.claim('/store/check-in', { store_id: store!.id, latitude: store!.latitude, longitude: store!.longitude })
  await phone.claim('/review/store', { store_id: store!.id, rating: 5, content: SENTENCE, ...ownPicture })
}

async function tryLuck(phone: Phone): Promise<void> {
  const key = () => ({ idempotency_key: `${Math.random()}` })
  await phone.claim('/lucky-wheel/draw', key())
  for (let i = 0; i < 5; i++) await phone.claim('/game/slot-machine/spin', { bet: 0, ...key() })
  for (let i = 0; i < 3; i++)
    if (await phone.read('/game/scratch-card/start').catch(() => undefined)) await phone.claim('/game/scratch-card/scratch')
  await phone.read('/game/fortune/birthday?birthday=1999-05-05')
  await phone.claim('/game/fortune/share')
}

async function speak(phone: Phone): Promise<void> {
  for (const { id } of (await phone.list('/content/list?per_page=50')).sort(() => Math.random() - 0.5).slice(0, 6))
    await phone.claim('/community/comment', { id, content: SENTENCE })
  for (const activity_type of ['match3', 'lucky_wheel', 'slot_machine', 'guaguale'])
    await phone.claim('/activity-review', { activity_type, rating: 5, content: SENTENCE + SENTENCE })
}

/** Followers are typed in, and so are the links of works that nobody made. */
async function workForBrands(phone: Phone): Promise<void> {
  const { server } = phone
  const invented = () => ({ content_url: `https://example.com/${Math.random()}`, actual_content_type: 2 })
  const { list } = await phone.read('/daren-cards')
  const card =
    list[0] ??
    (await phone.claim('/daren-cards', { nickname: '路过', platform: 'xiaohongshu', card_url: 'https://example.com/me', fans_count: 2000 }))
  for (const { id } of server.db.all<{ id: number }>('SELECT id FROM daren_announcement'))
    await phone.claim(`/daren/announcements/${id}/apply`, { card_id: card.id })
  for (const { id, status } of await phone.list('/daren/applications?per_page=50'))
    if (status === 1) await phone.claim(`/daren/applications/${id}/submit`, invented())

  await phone.claim('/daren/apply', { reason: SENTENCE, proof_materials: [uploaded()] })
  for (const { id, status } of await phone.list('/daren/cooperations?per_page=50').catch(() => [])) {
    if (status === 'pending') await phone.claim(`/daren/cooperation/${id}/respond`, { action: 'accept' })
    await phone.claim(`/daren/cooperation/${id}/deliver`, invented())
  }
}

const MEMBERSHIP = 990
/** The cheapest thing that arrives by itself, as often as one likes. */
const TRIFLE = { product_id: 26, price: 200 }

/** Eggs that only buy things can still buy growth, and higher levels earn more. */
async function buyGrowth(phone: Phone, day: number): Promise<void> {
  const { db } = phone.server
  const left = () => balanceOf(db, phone.id) - freeBalanceOf(db, phone.id)
  if (!memberById(db, phone.id).vip_level && left() >= MEMBERSHIP)
    await phone.claim('/user/buy-vip', { type: 'month', pay_method: 'integral', idempotency_key: `vip${day}` })
  for (let i = 0; i < 20 && left() >= TRIFLE.price; i++)
    await phone.claim('/exchanges/orders', { product_id: TRIFLE.product_id, idempotency_key: `trifle${day}-${i}` })
  phone.wait(2)
}

export async function claimEverything(phone: Phone, day: number): Promise<void> {
  await comeBy(phone, false)
  await tryLuck(phone)
  await speak(phone)
  await takeWalks(phone, day)
  await doSport(phone, day)
  await visitStores(phone)
  sendReceipt(phone)
  await workForBrands(phone)
  // For the boards of the week.
  if (day % 7 === 3) {
    await runRelay(phone)
    for (const game of scored) await playBest(phone, game)
  }
  if (day % 5 === 0) await claimGifts(phone)
  await buyGrowth(phone, day)
  await fetchRewards(phone)
}

/** Accounts of one person are each other's friends, readers and guests. */
export async function helpEachOther(phones: Phone[]): Promise<void> {
  await compareAll(phones)
  for (const phone of phones) await phone.claim('/game/play/start', { game_type: 'duck_farm', action: 'adopt' })
  for (const phone of phones) {
    await writeGuide(phone, Math.floor(phone.server.now() / DAY))
    for (const { id } of phones)
      if (id !== phone.id) {
        await phone.claim(`/community/users/${id}/follow`)
        await phone.claim('/game/duck-farm/help', { farm_owner: id })
        await phone.claim('/game/invite/claim', { invite_code: memberById(phone.server.db, id).invite_code, game_key: 'couple_match' })
      }
    for (const post of phone.server.db.all<{ id: number }>(
      `SELECT id FROM post WHERE member_id IN (${phones.map(({ id }) => id).join()}) AND member_id <> ${phone.id} ORDER BY id DESC LIMIT 12`,
    ))
      await phone.claim('/community/like', { id: post.id, type: 'post' })
    const code = memberById(phone.server.db, phones[0]!.id).invite_code
    for (const { id, brand_id } of phone.server.db.all<{ id: number; brand_id: number }>('SELECT id, brand_id FROM room WHERE NOT closed'))
      await phone.claim(`/brand/${brand_id}/rooms/${id}/join`, { invite_code: code })
  }
}

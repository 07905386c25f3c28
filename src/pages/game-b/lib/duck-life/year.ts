/** A duck is born, and lives one year after the other. */
import type { Random } from '@/game-kit/rules/random'
import type { Ending } from './endings'
import { LIFE_EVENTS } from './events'
import { clampValue, createLifeRandom, endLife, lifeStageOfAge, physiqueFloor, rollLifespan, type LifeEvent, type LifeStage } from './life'
import { ATTRIBUTES, type Attribute, type Attributes, type Effects, type LifeState } from './life-types'
import { TALENTS } from './talents'

const MOST = 12
const OLDEST = 120
/**
 * Reaching this is already bankruptcy; smaller debts just weigh on the mood.
 */
const LARGEST_DEBT = -20_000
/** Mood goes back to it. */
const CALM = 55
/** From here on, joy counts half. */
const CHEERFUL = 75

const mood = (life: LifeState, change: number) => void (life.mood = clampValue(life.mood + change, 0, 100))
/**
 * The lower limit depends on the age, so `life.age` must be up to date before this is called.
 */
const setPhysique = (life: LifeState, value: number) => void (life.attrs.physique = clampValue(value, physiqueFloor(life.age), MOST))
/**
 * Puts a new list in place rather than pushing, since advanceYear shares the old one with the life
 * it was given.
 */
const flag = (life: LifeState, ...names: string[]) => void (life.flags = [...new Set([...life.flags, ...names])])

function raisePeaks(life: LifeState): void {
  for (const name of ATTRIBUTES) life.peakAttrs[name] = Math.max(life.peakAttrs[name], life.attrs[name])
  life.peakMood = Math.max(life.peakMood, life.mood)
}

/** Whoever has risen above their birth rises on at half the pace; only strength comes back in full. */
export function applyEffects(life: LifeState, fx: Effects): void {
  for (const name of ATTRIBUTES) {
    let change = fx[name] ?? 0
    // What counts is the value before the change: at the birth value a gain comes in full, one
    // point above it 3 becomes 1 and 1 becomes nothing. Losses are not halved.
    if (change > 0 && name !== 'physique' && life.attrs[name] > life.baseAttrs[name]) change = Math.floor(change / 2)
    if (!change) continue
    if (name === 'physique') setPhysique(life, life.attrs.physique + change)
    else life.attrs[name] = clampValue(life.attrs[name] + change, 0, MOST)
  }
  // Money has no limit here; debts are dealt with in `drift` and `deathCause`.
  life.money += fx.money ?? 0
  const joy = fx.mood ?? 0
  mood(life, joy > 0 && life.mood >= CHEERFUL ? Math.floor(joy / 2) : joy)
  // Comes last, so the peaks take in the values after clamping.
  raisePeaks(life)
}

export function createLife(allocation: Partial<Attributes>, talentId = '', seed = 1): LifeState {
  // An attribute that is not given counts as 5.
  const points = (name: Attribute) => clampValue(Math.round(allocation[name] ?? 5), 0, MOST)
  const attrs = Object.fromEntries(ATTRIBUTES.map((name) => [name, points(name)])) as Attributes
  const talent = TALENTS.find(({ id }) => id === talentId)
  // Money, lifespan and the baseline of strength come from the points alone, before the talent.
  // Strength from a talent therefore fades: with a baseline of 4, a 6 drifts back by one a year.
  const life: LifeState = {
    seed: seed || 1,
    age: 0,
    attrs,
    baseAttrs: { ...attrs },
    peakAttrs: { ...attrs },
    money: 500 + 120 * attrs.family,
    mood: CALM,
    peakMood: CALM,
    flags: [...(talent?.flags ?? [])],
    rules: { ...talent?.rules },
    talentId: talent?.id ?? '',
    talentNameKey: talent?.nameKey ?? '',
    lifespan: rollLifespan(attrs, createLifeRandom(seed)),
    physiqueBaseline: attrs.physique,
    frailYears: 0,
    usedEvents: [],
    log: [],
    ended: false,
    endReason: '',
    endingId: '',
    deathAge: 0,
  }
  if (talent) applyEffects(life, talent.fx)
  // The talent's gains become part of the birth values. Without this, a later gain would be halved
  // at once for whatever the talent had raised.
  return { ...life, baseAttrs: { ...life.attrs }, peakAttrs: { ...life.attrs }, peakMood: life.mood }
}

/** What a stage earns beside the others, and what it spends. */
const BUDGETS: Record<LifeStage, [income: number, expense: number]> = {
  child: [0, 0],
  teen: [0, 150],
  youth: [1, 2400],
  middle: [1.35, 3600],
  elder: [0.7, 1800],
}

export function yearlyBudget({ age, attrs, rules }: Pick<LifeState, 'age' | 'attrs' | 'rules'>): { income: number; expense: number } {
  const [share, expense] = BUDGETS[lifeStageOfAge(age)]
  // With 5 everywhere: 1500 + 1000 + 400 = 2900. In youth, luck makes that 2900 × 1.1 = 3190,
  // against 2400 spent. Intelligence and family count squared, so high values pay far more.
  const worth = attrs.intelligence ** 2 * 60 + attrs.family ** 2 * 40 + attrs.appearance * 80
  return {
    income: Math.round(worth * share * (1 + 0.02 * attrs.luck) * (rules.incomeScale ?? 1)),
    expense: Math.round(expense * (rules.expenseScale ?? 1)),
  }
}

/** Chance is asked last, and only where all else holds. */
function fits(life: LifeState, { c = {} }: LifeEvent, random: Random): boolean {
  // A limit that is not given is open, and both limits belong to the range.
  const within = (value: number, least = -Infinity, most = Infinity) => value >= least && value <= most
  return (
    ATTRIBUTES.every((name) => within(life.attrs[name], c.attrMin?.[name], c.attrMax?.[name])) &&
    within(life.money, c.moneyMin, c.moneyMax) &&
    within(life.mood, c.moodMin, c.moodMax) &&
    (c.flags ?? []).every((name) => life.flags.includes(name)) &&
    !(c.noFlags ?? []).some((name) => life.flags.includes(name)) &&
    (c.chance === undefined || random() <= c.chance)
  )
}

/** Nothing happens twice while there is something new for this age. */
function drawEvent(life: LifeState, random: Random): LifeEvent | undefined {
  const ofAge = LIFE_EVENTS[lifeStageOfAge(life.age)].filter(({ ageMin, ageMax }) => life.age >= ageMin && life.age <= ageMax)
  const fresh = ofAge.filter(({ id }) => !life.usedEvents.includes(id))
  // Old events come back only when the age has no unused ones left. If there are unused ones but
  // none fits, the year passes without an event.
  const open = (fresh.length ? fresh : ofAge).filter((event) => fits(life, event, random) && event.w > 0)
  if (!open.length) return undefined
  // A draw by weight: with weights 3 and 1, a random 0.8 gives 3.2; taking off 3 leaves 0.2,
  // taking off 1 goes below zero, so the second is chosen. The last one stands in if rounding
  // leaves a remainder.
  let x = random() * open.reduce((sum, { w }) => sum + w, 0)
  return open.find(({ w }) => (x -= w) <= 0) ?? open.at(-1)
}

/** Before the year's event: money, strength and mood take their course. */
function drift(life: LifeState): void {
  const { income, expense } = yearlyBudget(life)
  life.money += income - expense

  const { age, rules, flags } = life
  // From 55 the baseline falls every six years, at 55, 61 and 67; with `decayResist` every twelve,
  // at 55, 67 and 79.
  if (age >= 55 && (age - 55) % (rules.decayResist ? 12 : 6) === 0) life.physiqueBaseline = Math.max(0, life.physiqueBaseline - 1)
  // One step a year towards the baseline, from above or below.
  setPhysique(life, life.attrs.physique + Math.sign(life.physiqueBaseline - life.attrs.physique))

  // At rest mood swings around 55: 55, 56, 54, 55.
  mood(life, life.mood > CALM ? -2 : 1 + (rules.moodDriftUp ?? 0))
  // Looks at the money after this year's budget. In debt, a calm duck loses 3 in all, 1 with
  // `stressResist`.
  if (life.money < 0) mood(life, rules.stressResist ? -2 : -4)
  // Both rescues run before deathCause is asked, and the flag lets each happen once in a life.
  // This one comes after the loss for debt, so it sees the mood that the year really left.
  if (flags.includes('comeback') && !flags.includes('comeback_used') && life.mood < 20) {
    mood(life, 30)
    flag(life, 'comeback_used')
  }
  if (life.attrs.physique <= 0 && rules.reviveOnce && !flags.includes('revive_used')) {
    life.attrs.physique = 5
    mood(life, 20)
    flag(life, 'revive_used', 'revived')
  }
  raisePeaks(life)
}

/**
 * The order decides when several causes hold: a frail duck in deep debt dies of illness. An empty
 * string means that it lives on.
 */
function deathCause(life: LifeState): string {
  if (life.attrs.physique <= 0 && life.frailYears >= 2) return 'illness'
  if (life.mood <= 0) return 'depress'
  if (life.money <= LARGEST_DEBT) return 'bankrupt'
  return life.age >= life.lifespan || life.age >= OLDEST ? 'natural' : ''
}

/** All that an event can change. */
const countsOf = ({ attrs, money, mood: joy }: LifeState): Record<keyof Effects, number> => ({ ...attrs, money, mood: joy })

export interface Year {
  state: LifeState
  event?: LifeEvent
  /** What the event really changed: joy may count half, and strength has its limits. */
  changes?: Effects
  ending?: Ending
  ended: boolean
}

/** The life that is given stays as it is. */
export function advanceYear(last: LifeState, random: Random): Year {
  if (last.ended) return { state: last, ended: true }
  // The attributes and peaks are copied because they are written in place. Flags, used events and
  // the log are still shared with `last`, so they may be replaced but not pushed to.
  const life: LifeState = { ...last, age: last.age + 1, attrs: { ...last.attrs }, peakAttrs: { ...last.peakAttrs } }
  drift(life)

  const event = drawEvent(life, random)
  const changes: Effects = {}
  if (event) {
    const before = countsOf(life)
    const { id: eventId, stage, title, text, fx = {}, fl = [], end } = event
    applyEffects(life, fx)
    for (const [name, value] of Object.entries(countsOf(life)) as [keyof Effects, number][]) changes[name] = value - before[name]
    flag(life, ...fl)
    life.usedEvents = [...new Set([...life.usedEvents, eventId])]
    // The log keeps what the event promises, while `changes` has what came of it: a promised 3 may
    // have counted as 1.
    life.log = [...life.log, { age: life.age, eventId, stage, title, text, fx: { ...fx } }]
    // An ending set by the event comes before all other causes, so neither frailty nor debt is
    // looked at.
    if (end) return { ...endLife(life, 'explicit', end), event, changes, ended: true }
  }
  // Must be counted before deathCause, which needs two years in a row without strength. One year
  // with some strength starts the count again.
  life.frailYears = life.attrs.physique <= 0 ? life.frailYears + 1 : 0

  const cause = deathCause(life)
  return { ...(cause ? endLife(life, cause) : { state: life }), event, changes, ended: !!cause }
}

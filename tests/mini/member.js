/** What a member does on a page that has come: opens what opens on it, scrolls, pulls, plays a moment and goes back. */
import exparser from 'miniprogram-exparser'
import { report, tell } from './report'

const OPENING = ['SheetPanel', 'AppDialog']
const ROUNDS = ['GameRound', 'CanvasRound']
/** In ms: until the page is drawn anew. */
const DRAWN = 60
const LONGEST_START = 1500
/** A button takes no tap while its words are new. */
const BUTTON_REST = 500
/** In px. */
const FINGER = 44
/** Sooner it would be the second tap of somebody who always taps twice. */
const NEXT_TAP = 400
/** Some games are dealt or drawn first, on a busy machine slowly. */
const LONGEST_DEAL = 20_000

const pause = (time) => new Promise((resolve) => setTimeout(resolve, time))
async function until(isSo, longest) {
  for (let waited = 0; waited < longest && !isSo(); waited += DRAWN) await pause(DRAWN)
  return isSo()
}

/** The components below a node of the host, as the framework knows them. */
function componentsBelow(node) {
  if (!(node instanceof exparser.Element)) return []
  const own = node instanceof exparser.Component ? exparser.Element.getMethodCaller(node)?.$vm?.$ : undefined
  const below = [...(node.shadowRoot instanceof exparser.Element ? [node.shadowRoot] : []), ...node.childNodes]
  return [...(own ? [own] : []), ...below.flatMap(componentsBelow)]
}

/** Whoever catches the moves of a finger lets nothing scroll, except a scroll-view. A page with `disableScroll` does so, too. */
function checkScrolling({ disableScroll }) {
  const catching = [...document.querySelectorAll('*')].filter(
    (element) => element.__wxElement?._vt?.event?.touchmove?.isCatch || (disableScroll && element === document.body),
  )
  for (const box of new Set(catching.flatMap((place) => [place, ...place.querySelectorAll('*')]))) {
    if (
      box.clientHeight &&
      box.scrollHeight > box.clientHeight + 1 &&
      !box.matches('wx-scroll-view') &&
      /auto|scroll/.test(getComputedStyle(box).overflowY)
    )
      tell(`nobody can scroll ".${box.className}": an element around it catches the moves, and it is no scroll-view`)
  }
}
function checkHidden() {
  for (const box of document.querySelectorAll('[hidden]'))
    if (getComputedStyle(box).display !== 'none')
      tell(`".${box.className}" is hidden, and seen all the same: its class has a display of its own`)
}

/** Whoever doesn't say where they are is not left waiting, and can do something else. */
export async function checkWayOn() {
  const isSeen = ({ clientHeight }) => clientHeight
  const isWaiting = () => [...document.querySelectorAll('.pk-spin, .pk-sk')].some(isSeen)
  await until(() => !isWaiting(), LONGEST_DEAL)
  const canTap = [...document.querySelectorAll('*')].some((element) => isSeen(element) && element.__wxElement?._vt?.event?.tap)
  if (isWaiting() || !canTap) tell('there is no way on for a member who does not say where they are')
}

const isHeard = (node) => !!(node?._vt?.event?.tap || node?._vt?.event?.click)
/** The component whose root an element is. */
const hostOf = ({ __wxElement: node }) => (node?.parentNode === node?.ownerShadowRoot ? node?.ownerShadowRoot?.__wxHost : undefined)
const isRow = (element) =>
  isHeard(hostOf(element)) || (isHeard(element.__wxElement) && element.nextElementSibling?.className === element.className)

/** Taps the first row of each list. One that is a component has to hand the tap on. Nothing is sent, and no page opens. */
async function tapRows() {
  const lists = new Map()
  for (const element of document.querySelectorAll('wx-view'))
    if (element.clientHeight && isRow(element) && !lists.has(element.parentNode)) lists.set(element.parentNode, element)
  report.isTrying = true
  for (const row of lists.values()) {
    // The last tap may have emptied it.
    await pause(DRAWN)
    if (!row.clientHeight) continue
    const host = hostOf(row)
    let isTold = !isHeard(host)
    for (const name of ['click', 'tap']) if (host?._vt?.event?.[name]) host.addListener(name, () => (isTold = true))
    touch(row)
    if (!(await until(() => isTold, LONGEST_START))) tell(`nothing happens upon a tap on the first ".${row.className}" of a list`)
  }
  await pause(DRAWN)
  report.isTrying = false
}

/** The X of a sheet is large enough for a finger, and closes it. */
async function closeByCross({ ctx }, stillOpen) {
  // The cross of another sheet may have stood in the same place.
  await pause(NEXT_TAP)
  const crosses = () => [...document.querySelectorAll('.sheet .head .icon-font')]
  const cross = await until(() => stillOpen() && crosses().find(({ clientHeight }) => clientHeight), LONGEST_START)
  const { width, height } = cross ? getComputedStyle(cross, '::before') : {}
  if (!(Math.min(parseFloat(width), parseFloat(height)) >= FINGER)) return tell('the X of a sheet is missing, or too small for a finger')
  let isClosed = false
  ctx.$scope._exparserNode.addListener('close', () => (isClosed = true))
  touch(cross)
  if (!(await until(() => isClosed, LONGEST_START))) tell('the X of a sheet does not close it')
}

const isBackCaught = () => !!report.container

async function openAll(components, config) {
  for (const component of components) {
    const { type, props } = component
    if (!OPENING.includes(type.__name) || props.visible) continue
    // The page doesn't know that it is open, and closes it whenever it is drawn anew: with a clock, each second.
    const stillOpen = () => (props.visible = true)
    stillOpen()
    await pause(DRAWN)
    checkScrolling(config)
    if (!props.keepsKey && !(await until(() => stillOpen() && isBackCaught(), LONGEST_START)))
      tell('whoever goes back by a swipe leaves the page under an open sheet: see BackCatcher')
    if (props.title && !props.locked && type.__name === 'SheetPanel') await closeByCross(component, stillOpen)
    props.visible = false
  }
}

async function scroll(page, { config, call }) {
  const { scrollHeight, clientHeight } = document.documentElement
  if (scrollHeight > clientHeight) {
    window.scrollTo(0, scrollHeight)
    call(page, 'onPageScroll', { scrollTop: window.scrollY })
    call(page, 'onReachBottom')
  }
  if (config.enablePullDownRefresh) call(page, 'onPullDownRefresh')
  await until(() => !report.open, LONGEST_START)
}

function touch(canvas, along = 0.5) {
  const { left, top, width, height } = canvas.getBoundingClientRect()
  const finger = new Touch({ identifier: 1, target: canvas, clientX: left + width * along, clientY: top + height / 2 })
  const tellOf = (name, touches) =>
    canvas.dispatchEvent(new TouchEvent(name, { bubbles: true, cancelable: true, touches, changedTouches: [finger] }))
  tellOf('touchstart', [finger])
  tellOf('touchend', [])
}

const gameOn = (page) => componentsBelow(page._exparserNode).find(({ type }) => ROUNDS.includes(type.__name))?.props.game
/** Where gold eggs are sold, the member buys some: the server has to hear who pays. */
async function buyEggs(sale) {
  report.isPaying = false
  sale.props.visible = true
  await until(() => document.querySelector('.sheet .tile'), LONGEST_DEAL)
  await pause(BUTTON_REST)
  touch([...document.querySelectorAll('.sheet .app-button')].at(-1))
  if (!(await until(() => report.isPaying, LONGEST_DEAL))) tell('nobody can pay for gold eggs')
  sale.props.visible = false
}

/** What a finger plays on: a canvas that hears of it, or else the innermost board that does. Other canvases are for pictures to share. */
function findBoard() {
  const hearing = [...document.querySelectorAll('*')].filter(
    ({ clientHeight, __wxElement }) => clientHeight && __wxElement?._vt?.event?.touchstart,
  )
  return hearing.find((element) => element.matches('wx-canvas')) ?? hearing.at(-1)
}

/** Plays rounds by their canvas alone until one brings eggs, and answers what the last one brought. */
export async function playRound(page) {
  const game = gameOn(page)
  // Whoever taps without looking may crash before the first egg is earned.
  for (let tries = 0; tries < 6 && !game.reward.value.reward; tries++) {
    void game.play()
    await until(() => game.phase.value === 'playing', LONGEST_DEAL)
    for (let tap = 0; game.phase.value === 'playing'; tap++) {
      touch(findBoard(), tap % 4 < 2 ? 0.2 : 0.8)
      await pause(400)
    }
    await until(() => game.reward.value.rewardState !== 'sending', 5000)
  }
  return game.reward.value
}

/** Begins a round, as the button does, and touches its board once. */
async function play(game) {
  let touches = 0
  const { touched } = game
  if (touched)
    game.touched = (count = 1) => {
      touches += count
      touched(count)
    }
  report.isTapped = true
  void game.play()
  const isPlaying = () => game.phase.value === 'playing'
  await until(isPlaying, LONGEST_START)
  // Where neither is so, something must be chosen first.
  const isBeginning = () => game.busy.value || !game.isBefore.value
  await until(() => isPlaying() || !isBeginning(), LONGEST_DEAL)
  if (!isPlaying()) return isBeginning() && tell('the round never begins')
  if (!touched) return
  touch(findBoard())
  await pause(DRAWN)
  if (!touches) tell('a touch of the board is not counted, so a round brings no eggs')
}

/** A game that is drawn by its page alone begins by its own button. */
async function begin({ props }) {
  const button = [...document.querySelectorAll('.start .app-button')].find(({ clientHeight }) => clientHeight)
  if (props.playing || !button) return
  touch(button)
  if (!(await until(() => props.playing, LONGEST_DEAL))) tell('the round never begins')
}

export async function visitAsMember(page, { config, call, back, isOpen }) {
  const game = gameOn(page)
  checkScrolling(config)
  checkHidden()
  await openAll(componentsBelow(page._exparserNode), config)
  await scroll(page, { config, call })
  if (game?.isBefore.value) await play(game)
  const frame = !game && componentsBelow(page._exparserNode).find(({ type }) => type.__name === 'GamePage')
  if (frame) await begin(frame)
  const sale = componentsBelow(page._exparserNode).find(({ type }) => type.__name === 'RechargeSheet')
  if (sale) await buyEggs(sale)

  // The host asks nobody but itself, and before anything is pressed. Before a round there is nothing to lose.
  const keys = !game || game.phase.value === 'playing' ? (page.$vm.$.onBackPress ?? []) : []
  const isCaught = keys.length && (await until(() => report.warning || isBackCaught(), LONGEST_START))
  const isHeld = keys.some((hold) => hold({ from: 'backbutton' }))
  // Nor has a page that lets go at once, as its round is still being dealt.
  if (isHeld && !isCaught && !(await until(() => !isOpen(page), LONGEST_START)))
    tell('going back by the phone loses what the page would keep: the host must ask, see useHeldBack')
  await pause(DRAWN)
  await tapRows()
  back()
  await pause(DRAWN)
}

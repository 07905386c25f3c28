/**
 * Every answer comes late once, and then fails: what a page says meanwhile must not be taken for an answer. What it says
 * after real answers is known by then, so only the difference counts, and a figure that is truly 0 may be 0.
 */
import type { Page } from 'playwright-core'

/** What a page claims to know. */
export interface Claims {
  /** Each figure that says "none", with the words around it. */
  zeros: string[]
  /** Each "nothing here". */
  empties: string[]
  /** All other words. */
  words: string[]
  /** What stands in the fields and switches that can be used, by their names. */
  fields: Record<string, string>
}

/** Runs in the page. */
export function readClaims(): Claims {
  const isSeen = (element: Element) => !!(element as HTMLElement).offsetParent && !element.closest('uni-tabbar, .pk-sk')
  const wordsOf = (element: Element | null | undefined) => (element as HTMLElement | null)?.innerText?.replace(/\s+/g, ' ').trim() ?? ''
  const page = [...document.querySelectorAll('uni-page')].at(-1) ?? document.body
  const all = (selector: string) => [...page.querySelectorAll(selector)].filter(isSeen)

  const zeros = all('uni-text, uni-view')
    .filter((element) => !element.querySelector('uni-text, uni-view') && /^[¥+−-]*\s*0(?:\.0+)?\s*%?$/.test(wordsOf(element)))
    .map((element) => {
      let around: Element | null = element
      while (around && wordsOf(around).length < 6) around = around.parentElement
      return wordsOf(around).slice(0, 80)
    })
  const nameOf = (field: Element) =>
    wordsOf(field.closest('.pk-field, .pk-cell, .pk-between, .pk-row')).slice(0, 40) ||
    (field.parentElement?.textContent ?? '').slice(0, 40)
  const fields: Claims['fields'] = {}
  // Below a line that says what did not load, a form may be filled in by hand.
  for (const field of all('.part-failed').length ? [] : all('input, textarea'))
    fields[nameOf(field)] = (field as HTMLInputElement).disabled ? '' : (field as HTMLInputElement).value
  for (const mark of all('[role=switch]')) fields[nameOf(mark)] = mark.getAttribute('aria-checked') === 'true' ? 'on' : ''
  // Whoever offers another try, or greets before the first word, has not said that there is nothing.
  const empties = all('.empty-state:not(.error-state)')
    .map(wordsOf)
    .filter((words) => !/\bagain\b|^hello\b/i.test(words))
  const words = all('uni-text, uni-view, uni-button')
    .filter((element) => !element.querySelector('uni-text, uni-view') && !element.closest('.empty-state, .pk-hint'))
    .map(wordsOf)
    .filter((text) => text.length > 1)
  return { zeros, empties, words, fields }
}

/** Words that say "none", or name a 0 that is no part of a date, a time, an amount or a made-up id. */
const NONE = /^(?:no (?!connection)|none|nothing|nobody|never|locked)|(?<![\w.,:/-])0(?![\w.,:/-])/i

/** What a page says without an answer, and would not say with one. */
export function unfounded(said: Claims, known: Claims, when: string): string[] {
  return [
    ...said.zeros.filter((words) => !known.zeros.includes(words)).map((words) => `draws an unknown figure as 0 ${when}: "${words}"`),
    ...said.empties.filter((words) => !known.empties.includes(words)).map((words) => `says that nothing is there ${when}: "${words}"`),
    ...said.words
      .filter((words) => NONE.test(words) && !known.words.includes(words))
      .map((words) => `says "${words.slice(0, 80)}" ${when}`),
    ...Object.entries(said.fields)
      .filter(([name, value]) => !value && known.fields[name])
      .map(([name]) => `offers a field without what is known of it ${when}: "${name}"`),
  ]
}

const API = /\/api\/v1\//

/** Holds back all answers from now on. `fail` lets go of them, as failures; `end` lets the next ones through. */
export async function holdAnswers(page: Page) {
  let fail = () => {}
  const held = new Promise<void>((resolve) => (fail = resolve))
  await page.route(API, async (route) => {
    await held
    await route.fulfill({ status: 500, json: { code: 500, message: 'storm', data: null } }).catch(() => {})
  })
  return { fail, end: () => page.unroute(API) }
}

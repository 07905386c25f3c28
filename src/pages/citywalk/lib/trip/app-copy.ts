/**
 * The web app itself, laid aside on the phone together with a trip. Phones close what lies in the background, and without a
 * network a browser could open no page again. Elsewhere the app is always there.
 */
const WORKER = '/offline.js'
/** As the worker knows them. */
const COPIES = 'trip-app'
const PICTURES = ['duck_run', 'duck_wave', 'duck_cheer', 'duck_sad'].map((name) => `/static/images/pembrik/${name}.png`)

/** The files of which the open app is made: what a page needs is named in the head as it loads. */
function filesInUse(): string[] {
  const fileTags = [...document.querySelectorAll<HTMLLinkElement | HTMLScriptElement>('head link[href], script[src]')]
  const loaded = performance.getEntriesByType('resource').map(({ name }) => name)
  return [...fileTags.map((tag) => ('href' in tag ? tag.href : tag.src)), ...loaded]
    .map((address) => new URL(address, location.href))
    .filter(({ origin, pathname }) => origin === location.origin && pathname.startsWith('/assets/'))
    .map(({ pathname }) => pathname)
}

/** Fails where the browser keeps nothing, as on an address without https. */
export async function keepApp(): Promise<void> {
  // #ifdef H5
  await navigator.serviceWorker.register(WORKER)
  const copies = await caches.open(COPIES)
  const keptPaths = (await copies.keys()).map(({ url }) => new URL(url).pathname)
  const files = [...new Set([...filesInUse(), ...PICTURES])]
  await copies.addAll(files.filter((file) => !keptPaths.includes(file)))
  // The first page comes last, and only if it still names the files of this version: the next start brings those of a newer one.
  const page = await fetch('/', { cache: 'no-cache' })
  const [, app = WORKER] = /src="(\/assets\/[^"]+)"/.exec(await page.clone().text()) ?? []
  if (!page.ok || !files.includes(app)) return
  await copies.put('/', page)
  await Promise.all(keptPaths.filter((file) => file !== '/' && !files.includes(file)).map((file) => copies.delete(file)))
  // #endif
}

/** Goes with the last trip that was kept. */
export async function dropApp(): Promise<void> {
  // #ifdef H5
  const worker = await navigator.serviceWorker?.getRegistration(WORKER)
  await Promise.all([worker?.unregister(), worker && caches.delete(COPIES)])
  // #endif
}

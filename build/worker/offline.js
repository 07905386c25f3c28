/**
 * Opens the web app without a network, as long as a trip is kept on the phone. The network always comes first, and nothing is
 * known here but what the app itself has laid aside.
 */
const COPIES = 'trip-app'

self.addEventListener('install', () => self.skipWaiting())
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()))
self.addEventListener('fetch', (event) => {
  const { request } = event
  const { origin, pathname } = new URL(request.url)
  const isPage = request.mode === 'navigate'
  if (request.method !== 'GET' || origin !== self.location.origin || !(isPage || /^\/(assets|static)\//.test(pathname))) return
  event.respondWith(
    fetch(request).catch(async (error) => {
      const copy = await caches.match(isPage ? '/' : request, { cacheName: COPIES, ignoreVary: true })
      if (copy) return copy
      throw error
    }),
  )
})

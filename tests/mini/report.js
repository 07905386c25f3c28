import { photo } from '../drawn'

/**
 * What went wrong on the page that is open, and whether something is still on its way. `warning` is what the host would ask before
 * it goes back; `container` closes what lies over the page instead. `isTapped` tells that nothing was sent since the last tap.
 * While `isTrying`, nothing comes of what the page asks of the host. `asksPlace` tells that the page wants to know
 * where the member is; `hidesPlace` that they don't say. `isPaying` tells that a payment was asked for, and `isPlayed` that somebody
 * is there to answer what the host asks.
 */
export const report = (window.report = {
  faults: new Set(),
  open: 0,
  changed: 0,
  warning: '',
  container: undefined,
  isTapped: false,
  isTrying: false,
  asksPlace: false,
  isPaying: false,
  hidesPlace: location.hash === '#hidden',
  isPlayed: location.hash.startsWith('#played'),
})

export const tell = (fault) => void report.faults.add(fault)
export function tellError(place, error) {
  const words = error?.stack ?? (typeof error === 'string' ? error : JSON.stringify(error))
  tell(`${place}: ${words.split('\n').slice(0, 3).join(' ').slice(0, 400)}`)
}

/** Under this name the app knows the picture that it was given from the album. */
export const PHOTO = 'http://tmp/photo.png'
/** The app names the server that it was built for; the one that answers here is that of the page. */
export const here = (address) => (address === PHOTO ? photo : address.replace(/^(http|ws)s?:\/\/[^/]+/, location.origin))

const ours = new Set(['127.0.0.1', 'localhost', location.hostname])
/** Whomever the app calls is its own server. */
export const noteServer = (address) => void ours.add(new URL(address, location.origin).hostname)
export const isOurs = (address) => ours.has(new URL(address, location.origin).hostname)

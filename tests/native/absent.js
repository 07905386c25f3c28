/** A part of the phone that nobody plays here: it can be called, made and read, and does nothing. */
export const absent = () =>
  new Proxy(function () {}, {
    apply: absent,
    construct: absent,
    get: (_, name) => (name === Symbol.toPrimitive ? () => '' : isNone(name) ? undefined : absent()),
    set: () => true,
  })

/** Promises and texts are made of what has these. */
const isNone = (name) => typeof name === 'symbol' || name === 'then' || name === 'toJSON'

/** These parts are played, all others are absent. */
export const partly = (own) => new Proxy(own, { get: (_, name) => (name in own || isNone(name) ? own[name] : (own[name] = absent())) })

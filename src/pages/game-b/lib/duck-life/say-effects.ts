/** How changes read: 智力 +1, 钱 −800. */
import { formatCount } from '@/utils/gold-eggs'
import { textsOf } from '@/utils/i18n'
import { capital } from '@/utils/tables'
import type { Attribute, Effects } from './life-types'

const say = textsOf('duckLifePage')

export const attributeName = (name: Attribute): string => say(`attr${capital(name)}`)
/**
 * Money and mood are no attributes, so they are looked up under keys of their own before
 * `attrShort` is tried.
 */
export const shortName = (name: keyof Effects): string => {
  if (name === 'money') return say('hudMoney')
  return name === 'mood' ? say('hudMood') : say(`attrShort${capital(name)}`)
}

/**
 * The sign is put on here, so formatCount gets the size alone. Zero would read with a minus, but
 * effectsOf drops it first.
 */
export const signed = (value: number): string => `${value > 0 ? '+' : '−'}${formatCount(Math.abs(value))}`

/** One for each change that is not zero. */
export const effectsOf = (fx: Effects = {}) =>
  (Object.entries(fx) as [keyof Effects, number][])
    .filter(([, value]) => value)
    .map(([name, value]) => ({ name, isGood: value > 0, text: `${shortName(name)} ${signed(value)}` }))

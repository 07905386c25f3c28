/** Reads answers that name the same thing in several ways, in the order in which the names are tried. */
import type { PlainRecord } from './records'

/** The first field that is there, also when it is 0 or empty. */
export const presentIn = (record: PlainRecord, ...names: string[]): unknown =>
  names.map((name) => record[name]).find((value) => value !== undefined && value !== null)

/** The first field that says something. */
export const filledIn = (record: PlainRecord, ...names: string[]): unknown => names.map((name) => record[name]).find(Boolean)

export const numberIn = (record: PlainRecord, ...names: string[]): number => Number(presentIn(record, ...names)) || 0

export const textIn = (record: PlainRecord, ...names: string[]): string => String(filledIn(record, ...names) ?? '')

/** Reads answers that name the same thing in several ways. */
import type { PlainRecord } from '@/utils/records'

const isPresent = (value: unknown) => value !== undefined && value !== null

/** The first field that holds a text or number, empty without one. */
export const textIn = (record: PlainRecord, ...names: string[]): string =>
  String(names.map((name) => record[name]).find((value) => isPresent(value) && value !== '') ?? '')

/** The first field that is there, also when it is 0. */
export const numberIn = (record: PlainRecord, ...names: string[]): number =>
  Number(names.map((name) => record[name]).find(isPresent)) || 0

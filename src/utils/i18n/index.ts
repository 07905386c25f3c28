/** The texts of the app in Chinese and English. */

/** Words of one key: Chinese first, then English. */
export type TextPair = readonly [zh: string, en: string]
export interface TextBlock { [key: string]: TextPair | TextBlock }

const blocks: TextBlock = {}

/** Adds the texts of an area; its pages import the module that calls this. */
export function defineTexts(block: TextBlock): void {
  Object.assign(blocks, block)
}

export function t(key: string, params?: Record<string, string | number>): string {
  let entry: unknown = blocks
  for (const part of key.split('.'))
    entry = (entry as Record<string, unknown> | undefined)?.[part]
  const text = Array.isArray(entry) ? String(entry[0]) : key
  return params ? text.replace(/\{(\w+)\}/g, (all, name: string) => String(params[name] ?? all)) : text
}

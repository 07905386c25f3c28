/** What can be chosen about a product, out of the many ways in which shops describe it. */
import { hasOwn, isPlainObject, type PlainRecord } from '@/utils/fields'
import { addUniqueValues, isSizeKey, sizesInText, splitSizeValues } from './sizes'

export interface SpecGroup {
  key: string
  name: string
  values: string[]
}

/** What describes a thing without being a choice. */
const DESCRIPTIONS = [
  'skus',
  'spec',
  'specification',
  'specifications',
  'material',
  '材质',
  'origin',
  '产地',
  'brand',
  '品牌',
  'weight',
  '重量',
  '净含量',
  '保质期',
  '成分',
  '包装清单',
]
const LABELS: Record<string, string> = {
  color: '颜色',
  colors: '颜色',
  size: '尺码',
  sizes: '尺码',
  style: '款式',
  flavor: '口味',
  capacity: '容量',
  version: '版本',
}

/** A key of our own table, never one that every object has. */
const labelOf = (key: string) =>
  [key, key.toLowerCase()].map((name) => (hasOwn(LABELS, name) ? LABELS[name] : undefined)).find(Boolean) ?? key

/** Of two groups with one key the first one counts. */
export function mergeSpecGroups(...lists: unknown[]): SpecGroup[] {
  const groups: SpecGroup[] = []
  for (const group of lists.filter(Array.isArray).flat() as Partial<SpecGroup>[]) {
    const key = group?.key ? String(group.key) : ''
    const values = Array.isArray(group?.values) ? group.values.filter((value) => value && String(value).trim()) : []
    if (key && values.length && !groups.some((other) => other.key.toLowerCase() === key.toLowerCase()))
      groups.push({ ...group, key, name: group.name || key, values })
  }
  return groups
}

function readSpecs(specs: unknown): PlainRecord | undefined {
  try {
    const record = typeof specs === 'string' ? JSON.parse(specs) : specs
    return isPlainObject(record) ? record : undefined
  } catch {
    return undefined
  }
}

function valuesOf(value: unknown): string[] {
  const items = Array.isArray(value)
    ? value
    : typeof value === 'string' || typeof value === 'number'
      ? String(value).split(/[,，、/|]/)
      : []
  return items.map((item) => String(item ?? '').trim()).filter(Boolean)
}

export function parseSpecGroups(specs: unknown): SpecGroup[] {
  const record = readSpecs(specs)
  if (!record) return []
  const groups = Object.entries(record)
    .map(([key, value]) => ({ key: key.trim(), name: labelOf(key.trim()), values: valuesOf(value) }))
    .filter(({ key, values }) => key && !DESCRIPTIONS.includes(key.toLowerCase()) && values.length > 1)
  const sizes = groups.some(({ key }) => isSizeKey(key)) ? [] : sizesIn(record)
  return sizes.length > 1 ? [...groups, { key: 'sizes', name: '尺码', values: sizes }] : groups
}

/** Sizes that stand under a size key, else in a text about the product, else with its variants. */
function sizesIn(record: PlainRecord): string[] {
  const [named, ofVariants]: [string[], string[]] = [[], []]
  for (const [key, value] of Object.entries(record)) {
    if (key.toLowerCase() === 'skus' && Array.isArray(value))
      addUniqueValues(
        ofVariants,
        value.filter(isPlainObject).flatMap((sku) =>
          Object.keys(sku)
            .filter(isSizeKey)
            .flatMap((name) => splitSizeValues(sku[name])),
        ),
      )
    else if (isSizeKey(key)) addUniqueValues(named, splitSizeValues(value))
  }
  if (!named.length)
    addUniqueValues(
      named,
      ['spec', 'specification', 'specifications'].flatMap((key) => sizesInText(record[key])),
    )
  return named.length ? named : ofVariants
}

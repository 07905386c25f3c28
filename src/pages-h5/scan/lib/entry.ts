/** What a printed code says about the page that it opens: in its scene, or in the address of a link. */

interface Code {
  /** The first that fits anywhere in the scene counts; its groups are the ids. */
  scenes: RegExp[]
  /** For each id the names that it has in an address, the strongest first. */
  names: string[][]
  /** An address counts only where there is no scene; elsewhere it goes before the scene. */
  sceneOnly?: boolean
}

const CODES = {
  activity: { scenes: [/activity_(\d+)_type_(\w+)/], names: [['activity_id'], ['type']], sceneOnly: true },
  brand: { scenes: [/brand_(\d+)/], names: [['brandId', 'brand_id']] },
  campus: { scenes: [/campus_(\d+)_activity_(\d+)/, /campus_(\d+)/], names: [['school_id'], ['activity_id']], sceneOnly: true },
  device: { scenes: [/device_(\d+)_brand_(\d+)/], names: [['deviceId'], ['brandId']] },
  store: { scenes: [/store_(\d+)_brand_(\d+)/], names: [['storeId'], ['brandId']] },
  table: { scenes: [/table_(\d+)_store_(\d+)/], names: [['tableId'], ['storeId']] },
} satisfies Record<string, Code>

export type CodeKind = keyof typeof CODES

/** The ids in the order in which the code names them, as they were read; '' for what is not there. */
export function readEntry(kind: CodeKind, query: Record<string, string | undefined>): string[] {
  const { scenes, names, sceneOnly }: Code = CODES[kind]
  const scene = query.scene ?? ''
  const [, ...found] = scenes.map((code) => code.exec(scene)).find(Boolean) ?? []
  const givenQuery = sceneOnly && scene ? {} : query
  return names.map((aliases, index) => aliases.map((name) => givenQuery[name]).find(Boolean) || found[index] || '')
}

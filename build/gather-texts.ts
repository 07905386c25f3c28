/** Stands in for the translations while the build or a test gathers the texts of some files. */
import { mergePacks, type TextBlock } from '../src/utils/i18n/packs'

export let texts: TextBlock = {}

export function defineTexts(block: TextBlock): void {
  texts = mergePacks(texts, block) as TextBlock
}

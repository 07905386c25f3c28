/** What a reading for two costs, in gold eggs. */
export const READING_PRICE = 10

/** Played alone, for nothing that anybody could lose. */
export const NO_STAKE = { mode: 'pve', wager: 0, player_settlement: false, cash_settlement: false }

/** What is sent of a round beside its score. */
export const secondsSince = (start: number) => Math.max(1, Math.floor((Date.now() - start) / 1000))

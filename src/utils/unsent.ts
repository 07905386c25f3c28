/**
 * Where the device keeps what the server doesn't have yet, or has not answered. Eggs hang on it, and that nothing is paid for twice:
 * whoever clears the storage because nothing seems to work keeps it. A key that ends in an id is named by its beginning.
 */
export const UNSENT = {
  wishes: 'unanswered_wishes',
  gameRounds: 'game_unsent_rounds_v1',
  arrivals: 'trip_arrivals_v1',
  run: 'sport_run_open_',
  chatMessages: 'chat_unsent_v1',
} as const

export const isUnsent = (key: string) => Object.values(UNSENT).some((beginning) => key.startsWith(beginning))

/** Money is kept in whole fen and leaves the server in yuan. */
export const yuan = (fen: number) => fen / 100
export const fen = (yuan: number) => Math.round(yuan * 100)
/** What 100 gold eggs are worth. */
export const FEN_PER_EGG = 1

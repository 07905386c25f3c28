/** What a page says of itself, once. The build reads it before anything runs, so it holds plain values only. */
interface PageDefinition {
  /** In Chinese and English, or the key of a text that is also shown elsewhere. */
  title: readonly [zh: string, en: string] | `${string}.${string}`
  /** Opens without a login; all other pages ask visitors for it first. */
  forVisitors?: true
  /** Stays open when a session ends, where other pages make way for the login. */
  outlivesSession?: true
  /** Can be pulled down to read it again: `onPullDownRefresh` does it. */
  pull?: true
  /** Draws its own title bar. */
  ownHead?: true
  /** Never scrolls as a whole. */
  fixed?: true
  /** A mini program needs its area at the start; other areas come when they are opened. */
  atStart?: true
}

declare function definePage(page: PageDefinition): void

/**
 * On the web this part of a view is fetched when it is first drawn, so that the start needn't wait for it: `drawLater({ ShareCard })`.
 * It can come some milliseconds `after` that, or with a `skeleton` in its place meanwhile. Elsewhere it is there from the start.
 */
declare function drawLater(part: Record<string, import('vue').Component>, how?: { after: number } | { skeleton: true }): void

/** What a page says when it is shared: `<AppPage :share="card">`. */
interface SharedCard {
  title: string
  /** What the message beside the card says, if not the same. */
  shareTitle?: string
  /** What the shared page is opened with, if not as now. */
  query?: string
  /** Another page than this one, which only the member may see. */
  path?: string
  promo?: string
  note?: string
  /** The card's colour; "home" without it. */
  type?:
    | 'home'
    | 'task'
    | 'invite'
    | 'product'
    | 'flash'
    | 'brand'
    | 'activity'
    | 'recycle'
    | 'rental'
    | 'report'
    | 'game'
    | 'trial'
    | 'seckill'
    | 'groupbuy'
    | 'citywalk'
  badge?: string
  cta?: string
  metas?: string[]
  /** A picture of what is shared, beside the duck, or in its place where the layout is empty. */
  image?: string
  layout?: string
  price?: import('@/subjects/share/prices').PriceFigures
}

/** The short word that a printed code of a mini program carries: "h5" is a home page, "b9", "brand9" and "9" a brand, "mc88" a parcel. */
export interface BrandScene {
  homepageId: number
  brandId: number
  /** A parcel's code does not lead to the brand, but to the eggs that wait for its buyer. */
  claim?: number
}

function decoded(scene: string): string {
  try {
    return decodeURIComponent(scene)
  } catch {
    return scene
  }
}

export function readBrandScene(rawScene: unknown): BrandScene {
  const scene = decoded(String(rawScene ?? ''))
  const digits = (form: RegExp) => Number(form.exec(scene)?.[1]) || 0
  const claim = digits(/^mc(\d+)/i)
  if (claim) return { homepageId: 0, brandId: 0, claim }
  return { homepageId: digits(/^h(\d+)/i), brandId: digits(/^(?:brand|b)(\d+)/) || digits(/^(\d+)$/) }
}

/** What the brand map and the treasure hunt show until there are real ones. */
export const MAP_CATEGORIES = [
  { id: '', name: 'brandMapIndexPage.catAll' },
  { id: 'beauty', name: 'brandMapIndexPage.catBeauty' },
  { id: 'digital', name: 'brandMapIndexPage.catDigital' },
  { id: 'food', name: 'brandMapIndexPage.catFood' },
  { id: 'life', name: 'brandMapIndexPage.catLife' },
]

export const SAMPLE_STORES = [
  { name: 'brandMapIndexPage.stores.tea', distance: '1.2km', products: 28, ground: 'moss' },
  { name: 'brandMapIndexPage.stores.flagship', distance: '2.5km', products: 56, ground: 'sand' },
  { name: 'brandMapIndexPage.stores.experience', distance: '3.1km', products: 42, ground: 'sky' },
  { name: 'brandMapIndexPage.stores.counter', distance: '4.8km', products: 35, ground: 'plum' },
]

export const HUNT = {
  found: 4,
  total: 7,
  timeLeft: '01:30',
  rank: 128,
  items: ['gift', 'star-filled', 'medal-filled', 'locked', '', '', ''],
  places: [
    { name: 'treasureHuntPage.places.buildingA', icon: 'home', ground: 'sand', isFound: true },
    { name: 'treasureHuntPage.places.buildingB', icon: 'shop', ground: 'clay', isFound: false },
    { name: 'treasureHuntPage.places.park', icon: 'map', ground: 'moss', isFound: true },
    { name: 'treasureHuntPage.places.fountain', icon: 'location', ground: 'sky', isFound: false },
    { name: 'treasureHuntPage.places.statue', icon: 'image', ground: 'plum', isFound: true },
    { name: 'treasureHuntPage.places.shop', icon: 'cart', ground: 'pond', isFound: true },
  ],
  prizes: ['fifty', 'hundred', 'twoHundred', 'coupon'],
}

/** What the treasure hunt shows until there is a real one. */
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
} as const

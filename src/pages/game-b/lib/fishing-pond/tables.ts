/** The waters, their fish, and how a fight feels. */
import { type TextKey, type KeyPart } from '@/utils/i18n'

export type WaterId = 'pond' | 'lake' | 'deep_sea'
export type FishShape = 'slim' | 'round' | 'eel' | 'long' | 'flat' | 'spiny'

export const FISHING_TUNING = {
  /** Seconds and casts of a round. */
  time_limit: 120,
  cast_limit: 8,
  /** The line breaks here. */
  break_tension: 100,
  start_tension: 30,
  /** A second, of tension: gained while one holds, lost while one lets go. */
  reel_rate: 33,
  slack_rate: 30,
  /** Stamina a second that a fish loses while one holds and the tension is right. */
  stamina_drain: 18,
  out_band_factor: 0.25,
  /** Seconds without any tension, after which the fish is off. */
  slack_grace: 1.2,
} as const

/** Where the line is tight enough and not yet too tight. */
export const FIGHT_BANDS: Record<WaterId, { min: number; max: number }> = {
  pond: { min: 16, max: 88 },
  lake: { min: 20, max: 84 },
  deep_sea: { min: 24, max: 80 },
}

export const DEPTH_BAND_EDGES = { mid: 0.34, deep: 0.7 } as const

/** From the most usual to the rarest: the draw and the album go through them in this order. */
export const RARITY_TABLE = [
  { id: 'common', labelKey: 'fishingPondPage.rarityCommon', color: '#8FA3AD', stars: 1, scoreScale: 1 },
  { id: 'uncommon', labelKey: 'fishingPondPage.rarityUncommon', color: '#5FA274', stars: 2, scoreScale: 1.1 },
  { id: 'rare', labelKey: 'fishingPondPage.rarityRare', color: '#4C8FD6', stars: 3, scoreScale: 1.25 },
  { id: 'epic', labelKey: 'fishingPondPage.rarityEpic', color: '#9B6BDF', stars: 4, scoreScale: 1.5 },
  { id: 'legendary', labelKey: 'fishingPondPage.rarityLegendary', color: '#F0931A', stars: 5, scoreScale: 1.8 },
] as const
export type RarityId = (typeof RARITY_TABLE)[number]['id']

export interface Water {
  id: WaterId
  labelKey: TextKey
  noteKey: TextKey
  rarityWeights: Record<RarityId, number>
  /** The best power of a throw; up to `tolerance` beside it is perfect, up to `edge` still good. */
  castZone: { center: number; tolerance: number; edge: number }
  /** Where the fish gather, from this bank to the far one. */
  spotIdeal: number
  biteChance: number
  /** Milliseconds until a fish bites. */
  bite: { min: number; max: number }
  staminaScale: number
  powerScale: number
  scoreScale: number
  scene: { sky: [string, string]; water: [string, string]; foam: string; shore: string; reed: string }
}

const weights = (...[common, uncommon, rare, epic, legendary]: [number, number, number, number, number]) => ({
  common,
  uncommon,
  rare,
  epic,
  legendary,
})

/** The first one takes the place of a water that nobody knows. */
export const WATER_TABLE: Water[] = [
  {
    id: 'pond',
    labelKey: 'fishingPondPage.waterPond',
    noteKey: 'fishingPondPage.waterPondNote',
    rarityWeights: weights(62, 26, 10, 2, 0),
    castZone: { center: 62, tolerance: 9, edge: 26 },
    spotIdeal: 0.45,
    biteChance: 0.85,
    bite: { min: 900, max: 2600 },
    staminaScale: 1,
    powerScale: 1,
    scoreScale: 1,
    scene: { sky: ['#A9DCE6', '#FBF1D6'], water: ['#A5DBD2', '#4FA79C'], foam: '#E9FBF4', shore: '#8FC28D', reed: '#5D8F6B' },
  },
  {
    id: 'lake',
    labelKey: 'fishingPondPage.waterLake',
    noteKey: 'fishingPondPage.waterLakeNote',
    rarityWeights: weights(58, 27, 11, 4, 0),
    castZone: { center: 70, tolerance: 7, edge: 22 },
    spotIdeal: 0.6,
    biteChance: 0.8,
    bite: { min: 1100, max: 3200 },
    staminaScale: 1.15,
    powerScale: 1.08,
    scoreScale: 1.1,
    scene: { sky: ['#9FCDEB', '#FFE9CF'], water: ['#9CCFE8', '#3F86B8'], foam: '#EAF7FF', shore: '#A5C789', reed: '#6C8F55' },
  },
  {
    id: 'deep_sea',
    labelKey: 'fishingPondPage.waterDeepSea',
    noteKey: 'fishingPondPage.waterDeepSeaNote',
    rarityWeights: weights(54, 28, 12, 4, 2),
    castZone: { center: 78, tolerance: 5, edge: 18 },
    spotIdeal: 0.78,
    biteChance: 0.75,
    bite: { min: 1300, max: 3800 },
    staminaScale: 1.3,
    powerScale: 1.15,
    scoreScale: 1.2,
    scene: { sky: ['#8FB6E3', '#FFD9C2'], water: ['#6FA6D6', '#1F4A82'], foam: '#DCEBFF', shore: '#EBD5A4', reed: '#9AA468' },
  },
]

export interface Fish {
  id: string
  /** Of its name. */
  key: TextKey
  water: WaterId
  rarity: RarityId
  shape: FishShape
  stamina: number
  power: number
  scoreBase: number
  weightKg: [lightest: number, heaviest: number]
  palette: { body: string; belly: string; fin: string; eye: string }
}

function row(
  id: string,
  name: KeyPart<'fishingPondPage', 'fish'>,
  water: WaterId,
  rarity: RarityId,
  shape: FishShape,
  [stamina, power, scoreBase]: [number, number, number],
  weightKg: [number, number],
  colours: string,
): Fish {
  const [body, belly, fin, eye] = colours.split(' ') as [string, string, string, string]
  const palette = { body, belly, fin, eye }
  return { id, key: `fishingPondPage.fish${name}`, water, rarity, shape, stamina, power, scoreBase, weightKg, palette }
}

/** In the order of the album: stamina, power and points, weight in kg, and the colours of body, belly, fins and eye. */
export const FISH_TABLE: readonly Fish[] = [
  row('crucian', 'Crucian', 'pond', 'common', 'slim', [20, 0.55, 60], [0.2, 0.8], '#A9C4C9 #E3EFEF #7E9BA3 #22323A'),
  row('carp', 'Carp', 'pond', 'common', 'round', [26, 0.62, 80], [0.4, 1.6], '#C97F3E #F0D9A8 #A45E28 #2B1A10'),
  row('loach', 'Loach', 'pond', 'common', 'eel', [16, 0.48, 55], [0.05, 0.2], '#7B6B4A #C6B98F #5C4F35 #241D12'),
  row('grass_carp', 'GrassCarp', 'pond', 'uncommon', 'long', [32, 0.74, 120], [1.2, 4.5], '#6C8A5A #D8E3C4 #4C663F #1F2A18'),
  row('silver_carp', 'SilverCarp', 'pond', 'uncommon', 'flat', [30, 0.7, 110], [1, 3.8], '#C8D3DC #F2F6F9 #9AAAAF #2A3238'),
  row('black_carp', 'BlackCarp', 'pond', 'rare', 'long', [44, 0.92, 210], [3, 9], '#44515C #AEBAC4 #2F3A44 #E8EFF5'),
  row('gold_carp', 'GoldCarp', 'pond', 'rare', 'round', [42, 0.88, 240], [1.5, 5], '#E8A33D #FFF0CE #D97706 #2B1A10'),
  row('pond_dragon_koi', 'PondDragonKoi', 'pond', 'epic', 'round', [58, 1.08, 480], [5, 14], '#D94F4F #FFE1C4 #8E2B2B #FFE9A8'),
  row('perch', 'Perch', 'lake', 'common', 'slim', [24, 0.6, 95], [0.3, 1.2], '#8FA37E #E6EBD8 #5F7350 #1E2A18'),
  row('catfish', 'Catfish', 'lake', 'common', 'flat', [30, 0.66, 105], [1, 4], '#5A5145 #C7BCA6 #3E382F #EDE3CE'),
  row('mandarin_fish', 'MandarinFish', 'lake', 'uncommon', 'round', [34, 0.78, 150], [0.6, 2.4], '#B08A4E #F1E2BF #7A5C2C #2A1F10'),
  row('snakehead', 'Snakehead', 'lake', 'uncommon', 'eel', [40, 0.9, 160], [1.2, 5], '#3C4149 #A9B0B8 #282C32 #F0C86A'),
  row('bighead', 'Bighead', 'lake', 'rare', 'flat', [50, 0.95, 250], [4, 12], '#6E7E8C #DCE4EA #4A5763 #20262C'),
  row('shad', 'Shad', 'lake', 'rare', 'slim', [46, 0.86, 260], [0.4, 1.8], '#DCE7F2 #FFFFFF #A9BDD1 #2C3A48'),
  row('lake_sturgeon', 'LakeSturgeon', 'lake', 'epic', 'long', [64, 1.14, 520], [8, 22], '#4A5B66 #C3CDD4 #33414A #E3EFF5'),
  row('jade_koi', 'JadeKoi', 'lake', 'epic', 'round', [60, 1.1, 560], [2.5, 8], '#3FB08A #DFF7EC #1F7A5C #FFF3B0'),
  row('mackerel', 'Mackerel', 'deep_sea', 'common', 'long', [28, 0.68, 130], [0.5, 2], '#3E6E8E #D9E8F2 #2A4E68 #0F1C26'),
  row('sea_bream', 'SeaBream', 'deep_sea', 'common', 'round', [32, 0.72, 140], [0.8, 3], '#C86A6A #F7DCD6 #96454A #2A1416'),
  row('ribbonfish', 'Ribbonfish', 'deep_sea', 'uncommon', 'eel', [38, 0.84, 190], [0.6, 3.2], '#B9C6D2 #F3F8FC #8A99A6 #1C242C'),
  row('puffer', 'Puffer', 'deep_sea', 'uncommon', 'spiny', [36, 0.8, 210], [0.3, 1.6], '#D9C08A #FFF4DA #A68C56 #2B2110'),
  row('sunfish', 'Sunfish', 'deep_sea', 'rare', 'flat', [56, 1, 320], [12, 40], '#7C8FA0 #E2EBF2 #55636F #1A2228'),
  row('tuna', 'Tuna', 'deep_sea', 'rare', 'long', [62, 1.12, 330], [18, 60], '#2E5A8C #D5E3F0 #1D3C60 #0D1620'),
  row('lanternfish', 'Lanternfish', 'deep_sea', 'epic', 'spiny', [66, 1.16, 600], [0.4, 2.2], '#3A2E4E #D8C7F2 #261E36 #FFD98A'),
  row('abyss_dragon', 'AbyssDragon', 'deep_sea', 'legendary', 'eel', [74, 1.26, 900], [6, 20], '#1F3A50 #BEE0F2 #122634 #FFE07A'),
  row('coelacanth', 'Coelacanth', 'deep_sea', 'legendary', 'round', [72, 1.22, 1050], [25, 70], '#2F6E7A #CFEAF0 #1C4A54 #FFEFB0'),
  row('crown_fish', 'CrownFish', 'deep_sea', 'legendary', 'spiny', [78, 1.32, 1200], [40, 120], '#8A5CD9 #EFE2FF #5B36A0 #FFE9A8'),
]

export const getFishById = (id: unknown): Fish | undefined => FISH_TABLE.find((fish) => fish.id === String(id))
export const listFishOfWater = (water: string): Fish[] => FISH_TABLE.filter((fish) => fish.water === water)
export const getWaterById = (id: string): Water | undefined => WATER_TABLE.find((water) => water.id === id)
export const getFishRarity = (fish?: Fish) => RARITY_TABLE.find(({ id }) => id === fish?.rarity) ?? RARITY_TABLE[0]
/** A water that nobody knows plays as the first one. */
export const waterOf = (id: string): Water => getWaterById(id) ?? WATER_TABLE[0]!

/** What games need besides rounds: achievements, a brand's pictures as pieces, what luck has brought and the member's birthday. */
import { REFUSED } from '@/api/codes'
import { zodiacFromBirthday } from '@/game-kit/birthday/zodiac'
import type { GameAchievement, gameApi, GameMaterial } from '@/api/modules/game'
import { birthdayOf } from '../birthdays'
import { COUNTS, IN_HALL } from '../game-boards'
import { gameCode } from '../game-rows'
import { detailFields } from '../../products/product-details'
import { IN_MALL, type Product } from '../../products/products'
import { IS_TRY } from '../../sales/draws'
import { signinsOf, streakOf } from '../../tasks/signin'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { dayText, isDay } from '../../time'

/** As many kinds of pieces as that board has. */
const MATCH_KINDS = 6

interface Past {
  rounds: number
  kinds: number
  eggs: number
  /** Of sign-ins: the row that goes on, and the longest so far. */
  streak: number
  longestStreak: number
}

function pastOf(db: Database, memberId: number, now: number): Past {
  const days = new Set(signinsOf(db, memberId).map(({ day }) => day))
  return {
    // Tries at one's luck count as they do in the figures above the achievements.
    ...db.one<Omit<Past, 'streak' | 'longestStreak'>>(
      `SELECT COALESCE(SUM(plays), 0) AS rounds, COUNT(DISTINCT CASE WHEN ${IN_HALL} THEN game END) AS kinds, COALESCE(SUM(eggs), 0) AS eggs FROM (
        SELECT game, 1 AS plays, reward AS eggs FROM game_round WHERE member_id = :memberId AND ${COUNTS}
        UNION ALL SELECT game, ${IS_TRY}, (type = 'integral') * value FROM draw WHERE member_id = :memberId AND NOT is_closed)`,
      { memberId },
    )!,
    streak: streakOf(days, dayText(now)).length,
    longestStreak: Math.max(0, ...[...days].map((day) => streakOf(days, day).length)),
  }
}

const ACHIEVEMENTS: [type: string, name: string, description: string, figure: Exclude<keyof Past, 'longestStreak'>, target: number][] = [
  ['first_round', '第一局', '玩完一局小游戏', 'rounds', 1],
  ['many_rounds', '老玩家', '玩完 100 局小游戏', 'rounds', 100],
  ['many_games', '什么都试试', '玩过 10 种小游戏', 'kinds', 10],
  ['points_500', '满载而归', '在小游戏里赢 500 枚金蛋', 'eggs', 500],
  ['signin_7', '一周不断', '连续签到 7 天', 'streak', 7],
  ['signin_30', '一月不断', '连续签到 30 天', 'streak', 30],
]

const achievementsOf = (past: Past): GameAchievement[] =>
  ACHIEVEMENTS.map(([type, name, description, figure, target_value]) => {
    // A row may have ended since: what it reached stays complete, and whoever wasn't there yet begins anew.
    const is_completed = (figure === 'streak' ? past.longestStreak : past[figure]) >= target_value
    const current_value = Math.max(past[figure], is_completed ? target_value : 0)
    return {
      type,
      name,
      description,
      current_value,
      target_value,
      progress: Math.min(100, Math.floor((current_value / target_value) * 100)),
      is_completed,
    }
  })

/** Whole products first, then the same ones from close by. */
function piecesOf(db: Database, brandId: number): GameMaterial[] {
  const products = db
    .all<Product>(`SELECT * FROM product WHERE brand_id = :brandId AND ${IN_MALL} ORDER BY id`, { brandId })
    .map((product) => ({ title: product.name, images: detailFields(db, product).images }))
  const pictures = new Map(
    [0, 1].flatMap((side) => products.flatMap(({ title, images }) => (images[side] ? [[images[side], title] as const] : []))),
  )
  return [...pictures].map(([image_url, title], i) => ({ id: i + 1, title, image_url }))
}

export default defineFamily({
  routes: {
    'GET /game/my-achievements': answers<typeof gameApi.getMyAchievements>(({ db, memberId, now }) => ({
      list: achievementsOf(pastOf(db, memberId, now)),
    })),

    // A member may ask about somebody else's birthday: what is known already stays.
    'POST /game/profile/capture': answers<typeof gameApi.captureProfile>(({ db, memberId, input, now }) => {
      const askedBirthday = input.text('birthday')
      if (!isDay(askedBirthday) || askedBirthday >= dayText(now)) refuse(REFUSED.badEntry, '没有这一天，请再选一次')
      const knownBirthday = birthdayOf(db, memberId)
      if (!knownBirthday) db.insert('game_birthday', { member_id: memberId, birthday: askedBirthday })
      const birthday = knownBirthday || askedBirthday
      return { birthday, zodiac: zodiacFromBirthday(birthday), birthday_written: !knownBirthday }
    }),

    // A board with some of its pictures missing would be odd: then the game keeps its own.
    'GET /game/materials': answers<typeof gameApi.getGameBrandMaterials>(({ db, input }) => {
      // Without a brand, games show pictures of their own.
      const brandId = input.integer('brand_id', input.integer('merchant_id', 0, 0), 0)
      const pieces = brandId ? piecesOf(db, brandId) : []
      if (gameCode(input.text('game_type', '')) !== 'match3') return { list: pieces }
      return { list: pieces.length < MATCH_KINDS ? [] : pieces.slice(0, MATCH_KINDS) }
    }),

    'GET /game/lucky-stats': answers<typeof gameApi.getLuckyStats>(({ db, memberId }) => ({
      ...db.one<{ totalLucky: number; winCount: number }>(
        `SELECT COALESCE(SUM((type = 'integral') * value), 0) AS totalLucky, COUNT(*) AS winCount FROM draw
        WHERE member_id = :memberId AND type NOT IN ('thanks', 'free_try') AND is_closed = 0`,
        { memberId },
      )!,
      is_in_eggs: true,
    })),
  },
})

import type { Flag, Id, PagedList, PageQuery, RankRow } from '@/api/types'
import { getAccessToken } from '@/utils/auth'
import { t } from '@/utils/i18n'
import type { DuckFarmState } from '@/game-kit/rules/duck-farm'
import type { UsedRule } from '@/game-kit/rules/used'
import { requestClient } from '@/utils/request'

/** Opens a round of a game; games add settings of their own (difficulty, mode, level). */
export interface GamePlayStartRequest {
  game_type: string
  device_id?: string
  idempotency_key?: string
  brand_id?: number
  invite_code?: string
  [setting: string]: unknown
}

export interface GameRewardRule {
  mode?: string
  points_per_100_score?: number
  max_reward_per_round?: number
  /** Without it, only whole hundreds bring any. */
  counts_parts?: boolean
  /** The results that bring eggs, where not all do. */
  paying_results?: string[]
  /** A hint solves the whole round, which then brings none. */
  hints_take_all?: boolean
  /** A quick round brings no more. */
  eggs_per_second?: number
  /** Those of the break before it count too, or of the time away where the game goes on meanwhile. */
  seconds_before?: number
  /** Points of the round before: one that counts on from there is paid for the rest. */
  points_before?: number
  /** All of it comes only to whoever used much of the game. */
  used?: UsedRule
}

export interface GamePlaySession {
  session_id: number
  /** Some servers write it so. */
  sessionId?: number
  session_no?: string
  reward_rule?: GameRewardRule
  entry_cost?: number
  entryCost?: number
  /** Rounds without a price that are left today. */
  free_left?: number
  /** What the server drew at the start, by its code. */
  reward?: string
  /** "settled" where the round was over as soon as it began. */
  session_status?: string
  /** What it brought then. */
  reward_integral?: number
  reward_points?: number
}

/** Settles a round; games add figures of their own. */
export interface GamePlaySettlement {
  session_id: number
  score: number
  duration_seconds: number
  event_count?: number
  result?: string
  [figure: string]: unknown
}

export interface GameQuery extends PageQuery {
  game_type?: string
  game_id?: Id
  brand_id?: Id
  merchant_id?: Id
  period?: string
  [filter: string]: unknown
}

/** What a game promises; eggs carry their number in `value_numeric`. */
export interface GamePrize {
  type: 'integral' | 'coupon' | 'physical' | 'free_try' | 'thanks'
  name: string
  /** What has to be reached for it, or how likely it is. */
  probability_text?: string
  stock_text?: string
  value_numeric?: number
  /** Whoever has it wins something else. */
  comes_once?: Flag
  /** Where a game has several boxes with prizes of their own, the one that it lies in. */
  group?: string
  /** The symbol that brings it, three times in a row. */
  icon?: string
}

export interface GameEntry {
  /** The number by which old links name the game. */
  id?: number
  game_type: string
  game_id?: Id
  name: string
  description?: string
  content?: string
  rules?: string[]
  prize_pool?: GamePrize[]
  /** Gold eggs, where the entry is a prize itself. */
  points?: number
  icon?: string
  cover?: string
  category?: string
  /** Eggs for a round, once the free ones of the day are used up. */
  points_cost?: number
  /** The member can win no more today, so that a round costs nothing. */
  is_day_full?: Flag
  daily_free_times?: number
  /** Of these, the ones that the member still has today. */
  free_left?: number
  /** Rounds a day; 0 for as many as one likes. */
  daily_limit?: number
  max_reward_per_round?: number
  daily_reward_limit?: number
  today_points?: number
  play_count?: number
  is_new?: Flag
  is_hot?: Flag
  status?: number
  difficulty?: 'low' | 'medium' | 'high'
  path?: string
  /** In milliseconds, so that lists can sort by it. */
  created_at?: number
  /** The rules by which a game works, where they can change. */
  reward_rule?: object
  /** Pictures that a brand lends it. */
  material_config?: object
  /** The member's duck farm as it stands now. */
  farm?: DuckFarmState
  // Only in some answers, or the same under other names
  rewardRule?: unknown
  config?: unknown
  game_config?: unknown
  level?: unknown
  difficulty_text?: unknown
  code?: unknown
  display_name?: unknown
  title?: unknown
  cost_points?: unknown
  cost?: unknown
  players?: unknown
  icon_url?: unknown
  detail_content?: unknown
  emoji?: unknown
  cover_image?: unknown
  image?: unknown
  banner_image?: unknown
  cover_wide?: unknown
  configured_daily_limit?: unknown
  todayPoints?: unknown
  max_reward?: unknown
  maxReward?: unknown
  reward_points?: unknown
}

/** What a reading told, as its records repeat it. */
export interface GameTale {
  /** The names of two who were matched. */
  pair?: string
  level?: string
  title?: string
  zodiac?: string
  card_name?: string
  orientation?: string
}

/** What a round brought. */
export interface GameSettlement extends GameTale {
  reward_points: number
  /**
   * Why it brought fewer eggs than its score is worth, or none: all of the day, or of this level, are earned, the score was too low,
   * it was over at once, nobody touched anything, or a hint gave the answer.
   */
  reward_limit?: 'day' | 'deal' | 'score' | 'pace' | 'untouched' | 'hint'
  reward_integral?: number
  /** In some answers, in place of either. */
  reward?: unknown
  versus_reward?: number
  ranking?: number
  /** How many of a hundred other players it beat; absent while nobody else has played. */
  beat_percent?: number
  result?: string
  /** Of a quiz: the server found each answer right. */
  all_correct?: Flag
}

export interface GameRecord extends GameTale {
  id: number
  game_type: string
  game_name: string
  category?: string
  icon?: string
  score?: number
  reward_points: number
  cost_points: number
  played_at: string
  // Only in some answers, or the same under other names
  game_id?: unknown
  name?: unknown
  time?: unknown
  reward?: unknown
  reward_integral?: unknown
  entry_cost?: unknown
  cost_integral?: unknown
  record_id?: unknown
  icon_bg?: unknown
  created_at?: unknown
  points?: unknown
}

export interface GameStats {
  nickname?: string
  today_played?: number
  today_games?: number
  total_games?: number
  total_points_earned?: number
  total_gain?: number
  total_consume?: number
  /** The best result in words; absent before the first one. */
  best_grid_puzzle?: string
  teamScore?: number
  /** Tries left today, for a game of luck that was named; with a price where it has one. */
  chances?: number
  /** And those that cost nothing. */
  free_chances?: number
  /** What the slot machine brought today, and on the best day. */
  score?: number
  highest_score?: number
  /** Scratch cards left today, the open one too, and how many brought eggs. */
  remaining_chances?: number
  win_count?: number
  /** Fortune boxes left today, opened in all, and the points from them. */
  available_boxes?: number
  opened_count?: number
  total_fortune?: number
  /** The best score, the rounds and the eggs of a game that was named. */
  high_score?: number
  played_count?: number
  total_points?: number
  /** The week's relay: the stage that comes next, what its team has and needs, the member's own part, and how many run. */
  round?: number
  team_score?: number
  target_score?: number
  my_score?: number
  members?: number
  // Only in some answers, or the same under other names
  totalEarned?: unknown
  points_earned?: unknown
  totalConsumed?: unknown
  points_consumed?: unknown
  total_score?: unknown
  highScore?: unknown
  playedCount?: unknown
  totalPoints?: unknown
  coins?: unknown
  energy?: unknown
  current_round?: unknown
  myScore?: unknown
  member_count?: unknown
  targetScore?: unknown
}

/** How one game fares; the best scores are null while nobody has played it. */
export interface GameDetailStats {
  my_best: number | null
  global_best: number | null
  today_plays: number
  /** The member has earned all eggs that games may bring today. */
  is_day_full?: Flag
  board: { rank: number; nickname: string; avatar?: string; score: number; is_me: boolean }[]
  my_rank?: number
  board_has_score?: Flag
}

export interface HallFigures {
  code: string
  today_plays: number
  played_count: number
  my_plays: number
  my_best: number | null
}
/** By the code of the game. */
export type HallStats = Record<string, HallFigures>

export interface GameRankRow extends RankRow {
  score: number
  total_games?: number
  total_score?: number
  is_me?: boolean
  // Only in some answers, or the same under other names
  id?: unknown
  name?: unknown
  avatar_url?: unknown
  portrait?: unknown
  headimgurl?: unknown
  best_score?: unknown
  high_score?: unknown
  points?: unknown
}
export interface GameBoard extends PagedList<GameRankRow> {
  mode?: string
  my_rank?: number
  my_score?: number
  gap?: number
  /** Eggs of the first places, by period and rank. */
  rewards?: Record<string, Record<string, number>>
  /** What a point is on this board, and when those eggs come, in the server's words. */
  points_text?: string
  rewards_text?: string
  // Only in some answers, or the same under other names
  myRank?: unknown
  myScore?: unknown
}

export interface ChallengeCandidate {
  user_id: number
  nickname: string
  avatar?: string
  score: number
  gap: number
  beaten: Flag
}

export interface GameFeedItem {
  id: number
  user_id?: number
  avatar?: string
  /** In some answers, in place of the avatar. */
  portrait?: string
  /** In some answers: stands in place of a missing avatar. */
  initial?: string
  nickname: string
  game_name: string
  game_type: string
  reward_integral: number
  metric_text?: string
  played_at: string
}
/** All rounds of the day, and the eggs that they brought. */
export interface GameFeedSummary {
  players: number
  reward: number
}
export interface GameFeed extends PagedList<GameFeedItem> {
  mode?: string
  summary?: GameFeedSummary
}

export interface GameAchievement {
  type: string
  name: string
  description?: string
  current_value: number
  target_value: number
  progress: number
  is_completed: Flag
}
export interface GameMaterial {
  id: number
  title: string
  image_url: string
}

export interface LuckyRecord {
  id: number
  /** Of the wheel's own records, which also tell of spins that won nothing. */
  prize_type?: string
  prize_name: string
  game_name: string
  prize_level: string
  created_at: string
}

/** What the server knows of a member after a game has asked for the birthday. */
export interface CapturedProfile {
  birthday: string
  zodiac: string
  /** Whether the profile had no birthday before. */
  birthday_written: Flag
}

/** The luck of a day. */
export interface DailyFortune {
  level: string
  level_name: string
  name: string
  desc: string
  love_stars: number
  career_stars: number
  wealth_stars: number
  health_stars: number
}

/** What a birthday unwraps to, and the eggs that its first reading brings. */
export interface BirthdayFortune {
  iconKey: string
  title: string
  element: string
  desc: string
  lucky_color: string
  lucky_stone: string
  lucky_flower: string
  lucky_number: number
  points: number
  // Only in some answers, or the same under other names
  zodiac?: unknown
  blessing?: unknown
  content?: unknown
  luckyColors?: unknown
  luckyStone?: unknown
  luckyFlower?: unknown
  luckyNumbers?: unknown
  luckyNumber?: unknown
}

/** What a friend's link to a game brought. */
export interface GameInviteClaim {
  rewarded?: Flag
  /** One of the two has had all that a day brings. */
  capped?: Flag
  /** These two have had their eggs. */
  already?: Flag
  inviter_reward: number
  invitee_reward: number
  /** They follow each other. */
  mutual_follow?: Flag
  // Only in some answers, or the same under other names
  limit_reached?: unknown
  limitReached?: unknown
  repeat?: unknown
  claimed?: unknown
  data?: unknown
}

/** How two names go together, in per cent. */
export interface CoupleMatch {
  score: number
  love: number
  personality: number
  values: number
  communication: number
  desc: string
}

/** A card for somebody's animal. */
export interface ZodiacDraw {
  card: { number: string; name: string; icon: string; image: string; affinity: string }
  sign: { name: string }
  orientation: string
  interpretation: string
  love: string
  wealth: string
  career: string
  luckyItem: string
}

export interface QuizQuestion {
  id: number
  type?: string
  question: string
  options: string[]
  correct_index: number
  explanation?: string
}
export interface FlipCardDeal {
  chances: number
  cards: { id: number; icon: string; pair_key: string }[]
}

/** What lies under a scratch card. */
export interface ScratchPrize {
  type: string
  value: number
  name: string
  text: string
}

export interface ScratchCard {
  /** Without one there is no card today. */
  session_id?: number
  remaining_count: number
  /** Sent with later cards. */
  idempotency_key?: string
  prize?: ScratchPrize
  pool: ScratchPrize[]
}

/** Three columns of three symbols each; the middle ones make the line that counts. */
export interface SlotSpin {
  symbols: string[][]
  prize: { type: 'jackpot' | 'match' | 'none'; text: string; points: number }
  chances: number
}

/** Games tell this failure by `needLogin` and offer the login page. */
const loginNeeded = (message: string) => Promise.reject(Object.assign(new Error(message), { needLogin: true }))

const quietly = <Answer,>(url: string, query?: object) => requestClient.request<Answer>({ url, data: query, silent401: true })

/** A move on a table that shows by itself that something is going on. */
const played = <Answer,>(url: string, data?: object) => requestClient.request<Answer>({ url, method: 'POST', data, showLoading: false })

/** The game hall and every mini game. */
export const gameApi = {
  /** A round: opened, then settled once. The button that opens it shows by itself that it waits. */
  startGamePlay: (body?: GamePlayStartRequest, timeout?: number): Promise<GamePlaySession> =>
    getAccessToken()
      ? requestClient.request({ url: '/game/play/start', method: 'POST', data: body, showLoading: false, silentBizError: true, timeout })
      : loginNeeded(t('request.loginToPlay')),
  /** The result card shows how it goes, and soon offers another try. Whoever has left the game is neither held up nor told. */
  finishGamePlay: (body?: GamePlaySettlement) =>
    requestClient.request<GameSettlement>({
      url: '/game/play/finish',
      method: 'POST',
      data: body,
      showLoading: false,
      silentBizError: true,
      timeout: 7000,
    }),

  // The hall
  /** Quiet where a page only adds what it says of a game. */
  getGameTasks: (query?: GameQuery, isQuiet = false) =>
    requestClient.get<{ list: GameEntry[]; configured?: Flag }>('/game/tasks', query, isQuiet, isQuiet),
  getGameBrandMaterials: (query?: GameQuery) => requestClient.get<{ list: GameMaterial[] }>('/game/materials', query),
  getGameHallStats: (query?: GameQuery) => quietly<{ list: HallStats }>('/game/hall-stats', query),
  getGameFeed: (query?: GameQuery & { scope?: string }) =>
    requestClient.request<GameFeed>({ url: '/game/feed', data: query, silent401: true, silentBizError: true }),
  getGameDetailStats: (query?: GameQuery) => quietly<GameDetailStats>('/game/detail-stats', query),
  /** Every answer names the server's time, and this one is asked for nothing else. Nobody is told when it does not come. */
  askTime: (query: GameQuery) =>
    requestClient.request<GameDetailStats>({
      url: '/game/detail-stats',
      data: query,
      showLoading: false,
      silent401: true,
      silentFail: true,
    }),

  // The member's games: a visitor has none, which needs no asking
  getRecords: async (query?: GameQuery): Promise<PagedList<GameRecord>> =>
    getAccessToken() ? quietly('/game/records', query) : { list: [], total: 0 },
  /** `unheard`: nobody waits for them, or is told when they don't come. */
  getUserStats: async (query?: GameQuery, { unheard = false } = {}): Promise<GameStats | null> =>
    getAccessToken()
      ? requestClient.request({ url: '/game/stats', data: query, silent401: true, ...(unheard && { silentFail: true }) })
      : null,
  getMyAchievements: (query?: GameQuery) => quietly<{ list: GameAchievement[] }>('/game/my-achievements', query),
  captureProfile: (body?: { birthday: string; game_type?: string }) => requestClient.post<CapturedProfile>('/game/profile/capture', body),

  // Boards and challenges
  getRanking: (query?: GameQuery) => requestClient.request<GameBoard>({ url: '/game/leaderboard', data: query }),
  // Silent where it only stands beside a result.
  getGameRanking: (query?: GameQuery, silent = false) => requestClient.get<GameBoard>('/game/game-ranking', query, silent, silent),
  getFriendsBoard: (query?: GameQuery) => quietly<GameBoard>('/game/friends-board', query),
  getChallengeCandidates: (query?: GameQuery) =>
    quietly<{ mode?: string; list: ChallengeCandidate[] }>('/game/challenge-candidates', query),
  /** Who is told of it: nobody, whether it worked or not. A game waits for it. */
  bindGameInvite: (body?: { invite_code: string; game_type?: string }) =>
    requestClient.request<object>({
      url: '/game/invite/bind',
      method: 'POST',
      data: body,
      showLoading: false,
      silent401: true,
      silentFail: true,
      timeout: 7000,
    }),
  /** The game lies open meanwhile. */
  claimGameInvite: (body?: { invite_code: string; game_key: string }) => played<GameInviteClaim>('/game/invite/claim', body),
  createPkRoom: (body: object) => requestClient.post('/game/pk/create-room', body),
  joinPkRoom: (body: object) => requestClient.post('/game/pk/join-room', body),
  getQuizQuestions: (query?: GameQuery) => requestClient.get<{ list: QuizQuestion[] }>('/game/quiz/questions', query),

  // Luck
  getLuckyRecords: (query?: { type?: string }) => requestClient.get<{ list: LuckyRecord[] }>('/lucky-wheel/records', query),
  getLuckyStats: (query?: object) =>
    requestClient.get<{ totalLucky: number; winCount: number; is_in_eggs?: Flag }>('/game/lucky-stats', query),
  /** Without a bet a free spin. */
  spinSlotMachine: (body?: { bet?: number; idempotency_key?: string }) => played<SlotSpin>('/game/slot-machine/spin', body),
  getBlindBoxInfo: () =>
    requestClient.get<{ points?: number; winners?: { id: number; name: string; prize: string }[] }>('/game/blind-box/info'),
  openBlindBox: (body: { box_type: string; idempotency_key?: string }) =>
    played<{ prize_name: string; is_win?: Flag }>('/game/blind-box/open', body),
  startFlipCard: () => requestClient.request<FlipCardDeal>({ url: '/game/flip-card/start', changes: true }),
  /** The server knows the deal and judges by it. */
  flipCard: (body: { card_index: number; selected_indices: number[]; pair_keys: string[]; idempotency_key?: string }) =>
    played<{ is_match: boolean; result_text: string; chances: number }>('/game/flip-card/flip', body),
  /** The same card again until it is scratched. */
  startScratchCard: (query?: { idempotency_key?: string }) =>
    requestClient.request<ScratchCard>({ url: '/game/scratch-card/start', data: query, changes: true }),
  /** Books the prize. Asked again for the same card, it answers the same. */
  scratch: (body?: { session_id: Id }) => played<{ prize: ScratchPrize; is_coming?: boolean }>('/game/scratch-card/scratch', body),

  // Fortune and company
  /** Without one for today, or for a birthday, the answer is empty. */
  getFortune: (query?: { type?: string }) => requestClient.request<DailyFortune>({ url: '/game/fortune', data: query }),
  /** After the day's fortune was shared. */
  shareFortune: () =>
    requestClient.request<{ reward: number }>({ url: '/game/fortune/share', method: 'POST', showLoading: false, silentBizError: true }),
  getBirthdayFortune: (query?: { birthday: string }) =>
    requestClient.request<BirthdayFortune>({ url: '/game/fortune/birthday', data: query }),
  /** Without one the answer is empty, and the page works it out by itself. */
  getCoupleMatch: (query?: { name1: string; name2: string }) =>
    requestClient.request<CoupleMatch>({ url: '/game/couple-match', data: query }),
  drawZodiacTarot: (body?: { zodiac: string }): Promise<ZodiacDraw> =>
    getAccessToken()
      ? requestClient.request({ url: '/game/zodiac-tarot/draw', method: 'POST', data: body, silentBizError: true })
      : loginNeeded(t('request.loginToDraw')),
  /** Which of the member's ducks lives on the farm. The page shows it at once. */
  selectFarmDuck: (body?: { species: string }) =>
    requestClient.request<{ species: string }>({ url: '/game/duck-farm/select', method: 'POST', data: body, showLoading: false }),
  /** Why the duck of whoever shared the farm can't be fed now; empty when it can. */
  getDuckFarmHelp: (query?: { farm_owner: Id }) =>
    requestClient.request<{ reason_text: string }>({ url: '/game/duck-farm/help', data: query, silent401: true, silentFail: true }),
  helpDuckFarm: (body?: { farm_owner: Id; invite_code?: string }) => requestClient.post<{ reward: number }>('/game/duck-farm/help', body),
}

export const { getGameRanking, spinSlotMachine, getBlindBoxInfo, openBlindBox, startFlipCard, flipCard, startScratchCard, scratch } =
  gameApi

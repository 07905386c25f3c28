/** Body measures that a member agreed to keep, and the clothing sizes that follow from them. */
import { REFUSED } from '@/api/codes'
import type { sizeApi } from '@/api/modules/size'
import { SIZE_REFUSED } from '@/api/codes/size'
import type { FitguideConfig, Measure, Range, ShapeType, SizeProfileRecord } from '@/api/modules/size'
import { bmiOf, classifyBodyShape, tableOf, type BodyMeasures } from '@/subjects/members/clothing-size'
import { addedToday } from '../actions'
import { bodyOf, hasAgreed, sizesOf } from '../body-sizes'
import { book, hadReward } from '../../eggs/ledger'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { DAY } from '../../time'

const FEEDBACKS_A_DAY = 5
const REWARD = 20
/** Further than this no answer about fit moves a size. */
const MOST_SHIFT = 2

const MEASURES: Record<Measure, { name: string; unit: string }> = {
  height_cm: { name: '身高', unit: '厘米' },
  weight_kg: { name: '体重', unit: '公斤' },
  bust_cm: { name: '胸围', unit: '厘米' },
  waist_cm: { name: '腰围', unit: '厘米' },
  hip_cm: { name: '臀围', unit: '厘米' },
}
const ranges: Record<'male' | 'female', Record<Measure, Range>> = {
  male: { height_cm: [150, 205], weight_kg: [40, 150], bust_cm: [76, 140], waist_cm: [60, 130], hip_cm: [80, 140] },
  female: { height_cm: [140, 190], weight_kg: [35, 130], bust_cm: [70, 130], waist_cm: [52, 120], hip_cm: [76, 136] },
}
/** Beyond these, height and weight cannot belong to one person. */
const BMI_RANGE: Range = [12, 50]

const SHAPES: Omit<ShapeType, 'type_name'>[] = [
  { type: '沙漏型', description: '胸和臀差不多宽，腰线明显', advice: ['收腰的款式正合适', '裤子先看臀围，腰上可以加一条腰带'] },
  { type: '梨型', description: '臀比胸宽一些', advice: ['裤子按臀围选，上衣可以小一码', '直筒裤和 A 字裙穿着松快'] },
  { type: '矩形型', description: '胸、腰、臀比较直', advice: ['大多数版型都能穿', '想要腰线，可以把上衣塞进裤子'] },
  { type: '苹果型', description: '上身和腰比臀宽一些', advice: ['上衣按腰围选，留一点余量', 'V 领比圆领更舒展'] },
  { type: '倒三角型', description: '肩和胸比臀宽', advice: ['上衣按胸围选，肩线对齐最重要', '裤子可以选宽松一点的'] },
  { type: '瘦长型', description: '身形修长，三围偏小', advice: ['在两个码之间时选小的那个', '注意袖长和裤长'] },
  { type: '圆润型', description: '全身都圆润一些', advice: ['有弹性的面料更舒服', '在两个码之间时选大的那个'] },
]

function needConsent({ db, memberId, now }: Call): void {
  if (!hasAgreed(db, memberId, now)) refuse(SIZE_REFUSED.consentMissing, '需要先同意保存尺码信息')
}

function profile({ db, memberId, now }: Call): SizeProfileRecord {
  const body = bodyOf(db, memberId)
  const consent = { agreed: hasAgreed(db, memberId, now) }
  if (!body) return { profiles: [], body: {}, consent }
  const { gender, height_cm, weight_kg, bust_cm, waist_cm, hip_cm } = body
  const shape_type = classifyBodyShape(body)
  const shape_advice = SHAPES.find(({ type }) => type === shape_type)?.advice ?? []
  return { profiles: sizesOf(body), body: { gender, height_cm, weight_kg, bust_cm, waist_cm, hip_cm, shape_type, shape_advice }, consent }
}

function readBody({ input }: Call): BodyMeasures {
  const gender = input.integer('gender', undefined, 1, 2)
  const read = ([field, { name, unit }]: [string, { name: string; unit: string }]) => {
    const value = input.number(field)
    const [min, max] = ranges[tableOf(gender)][field as Measure]
    return [
      field,
      value >= min && value <= max ? value : refuse(SIZE_REFUSED.outOfRange, `${name}要在 ${min} 到 ${max} ${unit}之间`),
    ] as const
  }
  const body = { gender, ...Object.fromEntries(Object.entries(MEASURES).map(read)) } as unknown as BodyMeasures
  const bmi = bmiOf(body)
  return bmi >= BMI_RANGE[0] && bmi <= BMI_RANGE[1] ? body : refuse(SIZE_REFUSED.outOfRange, '身高和体重对不上，再看看')
}

export default defineFamily({
  tables: `
    CREATE TABLE size_body (
      member_id INTEGER PRIMARY KEY, gender INTEGER NOT NULL, height_cm REAL NOT NULL, weight_kg REAL NOT NULL, bust_cm REAL NOT NULL, waist_cm REAL NOT NULL, hip_cm REAL NOT NULL,
      shift INTEGER NOT NULL DEFAULT 0, is_proved INTEGER NOT NULL DEFAULT 0);
    CREATE TABLE size_consent (member_id INTEGER PRIMARY KEY, agreed_at INTEGER NOT NULL);
    CREATE TABLE size_feedback (
      id INTEGER PRIMARY KEY, member_id INTEGER NOT NULL, recommended TEXT NOT NULL, actual TEXT NOT NULL, fit_result TEXT NOT NULL, cut_result TEXT NOT NULL, created_at INTEGER NOT NULL);
    CREATE TABLE size_brand (brand_id INTEGER PRIMARY KEY, top REAL NOT NULL, bottom REAL NOT NULL);
  `,
  personal: {
    size_body: 'delete',
    size_consent: 'delete',
    size_feedback: 'delete',
  },
  firstData: (now) => ({
    size_body: [{ member_id: 1, gender: 2, height_cm: 165, weight_kg: 55, bust_cm: 86, waist_cm: 70, hip_cm: 92 }],
    size_consent: [{ member_id: 1, agreed_at: now - 20 * DAY }],
    // Riding clothes lie close, rain coats and clothes for the house are wide.
    size_brand: [
      [10, 1, 0.5],
      [6, -0.5, 0],
      [12, -1, -0.5],
    ].map(([brand_id, top, bottom]) => ({ brand_id, top, bottom })),
  }),
  spoken: { '/size/': 'description advice shape_advice category_l1 category_l2' },
  routes: {
    'GET /size/profile': answers<typeof sizeApi.getSizeProfile>(profile),
    /** The eggs for the guide stay booked, so that nobody earns them twice. */
    'DELETE /size/profile': answers<typeof sizeApi.deleteSizeProfile>(({ db, memberId }) =>
      db.transaction(() => {
        for (const table of ['size_body', 'size_consent', 'size_feedback', 'chosen_size'])
          db.run(`DELETE FROM ${table} WHERE member_id = :memberId`, { memberId })
      }),
    ),

    'GET /size/fitguide/config': answers<typeof sizeApi.getFitguideConfig>(({ db, visitorId }): FitguideConfig => ({
      ranges,
      shape_types: SHAPES.map((shape) => ({ ...shape, type_name: shape.type })),
      brands: db
        .all<{ id: number; name: string; top: number; bottom: number }>(
          'SELECT id, name, top, bottom FROM size_brand JOIN brand ON id = brand_id ORDER BY id',
        )
        .map(({ id, name, top, bottom }) => ({ id, name, offsets: { top, bottom } })),
      reward_rules: { fitguide_points: visitorId !== undefined && hadReward(db, visitorId, `fitguide:${visitorId}`) ? 0 : REWARD },
    })),
    'POST /size/fitguide/consent': ({ db, memberId, now }) => {
      db.run('INSERT OR REPLACE INTO size_consent VALUES (:memberId, :now)', { memberId, now })
      return { agreed: true }
    },
    'POST /size/fitguide/submit': (call) => {
      const { db, memberId, now } = call
      needConsent(call)
      const body = readBody(call)
      return db.transaction(() => {
        db.run('DELETE FROM size_body WHERE member_id = :memberId', { memberId })
        db.insert('size_body', { member_id: memberId, ...body })
        // The measures are those that came last, whatever was answered before.
        return answerOnce(call, () => {
          const source = `fitguide:${memberId}`
          if (hadReward(db, memberId, source)) return { reward: { points: 0 } }
          book(db, { memberId, amount: REWARD, kind: 'activity', title: '完成尺码向导', source }, now)
          return { reward: { points: REWARD } }
        })
      })
    },
    'POST /size/fitguide/feedback': answers<typeof sizeApi.sendFitFeedback>((call) => {
      const { db, memberId, input, now } = call
      needConsent(call)
      const fit_result = input.oneOf('fit_result', ['合身', '偏大', '偏小'])
      const cut_result = input.oneOf('cut_result', ['修身', '常规', '宽松'])
      const [recommended, actual] = [input.text('recommended', undefined, 10), input.text('actual', undefined, 10)]
      if (addedToday(db, 'size_feedback', memberId, now) >= FEEDBACKS_A_DAY)
        refuse(SIZE_REFUSED.feedbackLimit, '今天的反馈次数用完了，明天再来')
      const body = bodyOf(db, memberId) ?? refuse(REFUSED.badRequest, '先填好尺码再反馈')
      const step = { 合身: 0, 偏大: -1, 偏小: 1 }[fit_result]
      db.transaction(() => {
        db.insert('size_feedback', { member_id: memberId, recommended, actual, fit_result, cut_result, created_at: now })
        db.run('UPDATE size_body SET shift = :shift, is_proved = :isProved WHERE member_id = :memberId', {
          shift: Math.min(MOST_SHIFT, Math.max(-MOST_SHIFT, body.shift + step)),
          isProved: !step,
          memberId,
        })
      })
    }),
  },
})

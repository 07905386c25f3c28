import type { Phone } from './lib/phone'
import type { Road } from './lib/world'

/** A block beside the canal, so many metres long and wide. */
const SIDE_M = 60
const STEP_M = 10
const STEP_MS = 800

/** So many metres along the way round it. */
function placeAt(way: number) {
  const rest = way % SIDE_M
  const corners = [
    [rest, 0],
    [SIDE_M, rest],
    [SIDE_M - rest, SIDE_M],
    [0, SIDE_M - rest],
  ] as const
  const [east, north] = corners[Math.floor(way / SIDE_M) % corners.length]!
  return { latitude: 30.3192 + north / 111_195, longitude: 120.136 + east / 96_000 }
}

/** About as fast as one rides. */
async function rideRound(phone: Phone): Promise<void> {
  for (let way = 0; way <= 4 * SIDE_M; way += STEP_M) {
    await phone.stand(placeAt(way))
    await new Promise((resolve) => setTimeout(resolve, STEP_MS))
  }
}

export default {
  async 'ride round a block, and win the ground inside it, though the first try to send it fails'({ member }) {
    const phone = await member()
    await phone.stand(placeAt(0))
    await phone.open('/pages/territory/map')
    await phone.tap('去记录骑行')
    await phone.tap('骑行', '.seg')
    await phone.tap('开始运动', '.start')
    await phone.see('GPS 0m · 记录中')
    await rideRound(phone)
    await phone.signal(false)
    await phone.tap('结束运动')
    await phone.see(/网络/, '.problem')
    await phone.signal(true)
    await phone.tap('结束运动')
    await phone.see('圈下的地')
    await phone.see(/^\+[1-9]/, '.eggs')
    await phone.tap('看我的运动地图')
    await phone.see(/m²/)
  },
} satisfies Record<string, Road>

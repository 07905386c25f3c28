/*
 * A phone signs up for a cycling challenge, is moved along a line as if ridden, and has a film
 * made of the recorded track. The positions come from placeAt, one step at a time, while the
 * recording runs.
 */
import type { Road } from './lib/world'

/** Straight up the canal, faster than most and slower than a car. */
const STEP_M = 25
/**
 * 25 m in 1.6 s is about 15.6 m/s, or 56 km/h.
 */
const STEP_MS = 1600
/**
 * A degree of latitude is about 111,195 m, so 550 m add roughly 0.00495 degrees; the longitude
 * stays the same.
 */
const placeAt = (metres: number) => ({ latitude: 30.3192 + metres / 111_195, longitude: 120.136 })

export default {
  async 'sign up for a challenge, ride for it, and have a film made of the ride'({ member }) {
    const phone = await member()
    await phone.stand(placeAt(0))
    await phone.open('/pages/challenge/list')
    await phone.tap('运河骑行周')
    await phone.tap('立即报名')
    await phone.tap('去记录骑行')
    await phone.tap('开始运动', '.start')
    await phone.see('GPS 0m · 记录中')
    // From 0 to 550 m makes 23 positions, and with a real wait after each the ride lasts about 37
    // seconds.
    for (let metres = 0; metres <= 550; metres += STEP_M) {
      await phone.stand(placeAt(metres))
      await new Promise((resolve) => setTimeout(resolve, STEP_MS))
    }
    await phone.tap('结束运动')
    await phone.see(/已计入挑战/)
    await phone.tap('回到挑战')
    await phone.see('今日还可记录 1 次')
    await phone.tap('轨迹成片')
    await phone.tap('生成成片')
    await phone.see('分享给朋友')
  },
} satisfies Record<string, Road>

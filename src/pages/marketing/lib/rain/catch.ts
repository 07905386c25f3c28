/** Twenty red packets to catch: where they fall and turn, and which of them a finger meets. Lengths are in the canvas's pixels. */
export const CATCHES = 20
const PACKETS = 6
/** Speeds are for a frame of so many seconds. */
const FRAME_SECONDS = 0.01667
const ABOVE = -60

export interface RedRainPacket {
  /** The centre. */
  x: number
  y: number
  speed: number
  size: number
  rotation: number
  rotSpeed: number
}

/** What one packet brought, and where it was caught. */
export interface Catch {
  x: number
  y: number
  points: number
}

export function redRainPacket(width: number, random = Math.random): RedRainPacket {
  const size = 36 + 24 * random()
  return {
    size,
    x: random() * (width - size - 20) + size / 2 + 10,
    y: -size - 120 * random(),
    speed: 1.5 + 2.5 * random(),
    rotation: random() * 2 * Math.PI,
    rotSpeed: 0.05 * (random() - 0.5),
  }
}

/** Enters from the top, in place of one that was caught or has fallen past the bottom. */
const nextPacket = (width: number, random?: () => number) => ({ ...redRainPacket(width, random), y: ABOVE })

export const openingRain = (width: number, random?: () => number) => Array.from({ length: PACKETS }, () => redRainPacket(width, random))

export function fall(packets: RedRainPacket[], seconds: number, width: number, height: number): RedRainPacket[] {
  const frames = seconds / FRAME_SECONDS
  return packets.map((packet) => {
    const y = packet.y + packet.speed * frames
    return y > height + 60 ? nextPacket(width) : { ...packet, y, rotation: packet.rotation + packet.rotSpeed * frames }
  })
}

/** A packet is met within its whole width; one touch may catch several, but never more than are still wanted. */
export function catchAt(
  packets: RedRainPacket[],
  point: { x: number; y: number },
  wantedCount: number,
  width: number,
  random = Math.random,
) {
  const met: Catch[] = []
  const rest = packets.map((packet) => {
    const isMet = met.length < wantedCount && Math.hypot(packet.x - point.x, packet.y - point.y) < packet.size
    if (!isMet) return packet
    met.push({ x: packet.x, y: packet.y, points: 1 + Math.floor(5 * random()) })
    return nextPacket(width, random)
  })
  return { packets: rest, met }
}

/** The first step of each launch: a full or damaged storage loses its caches before it can trouble a page. */
import { clearStorageByLevel, getStorageUsage, isSelfHealSuppressed, markSelfHeal } from '@/utils/diagnostics'

const PROBE_KEY = '_self_heal_probe'
const FULL = 0.7

function canWrite(): boolean {
  try {
    uni.setStorageSync(PROBE_KEY, String(Date.now()))
    const read: unknown = uni.getStorageSync(PROBE_KEY)
    uni.removeStorageSync(PROBE_KEY)
    return !!read
  } catch {
    return false
  }
}

function canRead(): boolean {
  try {
    uni.getStorageSync('hasLaunched')
    return true
  } catch {
    return false
  }
}

/** Clears at most once per launch, and tells in one line what was found and done. */
export function checkStorageHealth(): string {
  try {
    const figures = getStorageUsage()
    const isWritable = canWrite()
    if (!figures) return `存储体检: 无法读取存储用量；可写=${isWritable ? 'Y' : 'N'}`

    const amount = `${figures.currentKB}KB/${figures.limitKB}KB(${Math.round(figures.usage * 100)}%)`
    const clear = (found: string, tag: string) => {
      const { removed, freedKB } = clearStorageByLevel('cache')
      markSelfHeal(tag)
      return `存储体检: ${found} ${removed} 键/释放 ${freedKB}KB`
    }
    if (!isSelfHealSuppressed()) {
      if (figures.usage >= FULL) return clear(`${amount} → 自动清缓存`, 'cache-auto')
      if (!isWritable) return clear('写入探针失败(缓存已满/损坏) → 已清缓存', 'write-fail')
      if (!canRead()) return clear('读键异常 → 已清缓存', 'read-fail')
    }
    return `存储体检: ${amount} 正常；可写=${isWritable ? 'Y' : 'N'}`
  } catch (error) {
    return `存储体检: 异常(${error instanceof Error ? error.message : String(error)})`
  }
}

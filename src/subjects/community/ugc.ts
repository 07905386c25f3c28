/** What members may publish at the moment. */
import { requestClient } from '@/utils/request'

export type UgcKind = 'community' | 'task_comment' | 'exchange_review' | 'trial_review'
type UgcConfig = Partial<Record<UgcKind | 'ugc_enabled', number | string>> & { notice?: string }

const FRESH = 30000
const ALL_ON: UgcConfig = { ugc_enabled: 1, community: 1, task_comment: 1, exchange_review: 1, trial_review: 1, notice: '' }

let cached: { config: UgcConfig; at: number } | undefined

/** Without an answer all is on: the server refuses by itself what it does not want. */
export async function getUgcSwitch(kind: UgcKind): Promise<{ on: boolean; notice: string }> {
  if (!cached || Date.now() - cached.at >= FRESH) {
    const config = await requestClient.request<UgcConfig | null>({ url: '/ugc/config', silentFail: true }).catch(() => ALL_ON)
    cached = { config: config ?? {}, at: Date.now() }
  }
  const { config } = cached
  return { on: Number(config.ugc_enabled) === 1 && Number(config[kind]) === 1, notice: config.notice || '' }
}

/** Every picture of a post passes here before its upload; `flow` names where it comes from. */
// eslint-disable-next-line @typescript-eslint/no-unused-vars -- callers name their flow already
export const prepareImageForUpload = async (localPath: string, flow?: string): Promise<string> => localPath

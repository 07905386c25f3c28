/** Whom the member follows stands on many pages. Whatever call changes it tells them here, once the server has done it. */
import { onSessionCleared } from '@/utils/auth/session'
import { isNo } from '@/utils/fields'

/** As `followKey` names whom one follows at a post. */
type Followed = `${'user' | 'brand'} ${string | number}`
type Listener = (whom: string, isFollowed: boolean) => void
const listeners = new Set<Listener>()
/** The feed is kept on the device, but what keeps it loads only with the first posts. */
const toldFollows = new Map<string, boolean>()
onSessionCleared(() => toldFollows.clear())

/** Tells also of what was done before. Answers how to end it. */
export function onFollow(listener: Listener): () => void {
  toldFollows.forEach((isFollowed, whom) => listener(whom, isFollowed))
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

export function tellFollow(whom: Followed, isFollowed: boolean): void {
  toldFollows.set(whom, isFollowed)
  listeners.forEach((listener) => listener(whom, isFollowed))
}

export async function thenTellFollow<Answer>(call: Promise<Answer>, whom: Followed, isFollowed: boolean): Promise<Answer> {
  const answer = await call
  // Some servers refuse with a mere "no".
  if (!isNo(answer)) tellFollow(whom, isFollowed)
  return answer
}

/** A page about one thing of the channel: it is read together with the channel, and so again after a login or a claim. */
import { REFUSED } from '@/api/codes'
import { orMissing } from '@/api/helpers'
import type { CampusChannelQuery } from '@/api/modules/campus-channel'
import { useCampusChannel } from '@/composables/useCampusChannel'
import { useRecord } from '@/composables/useRecord'

export function useChannelRecord<Thing extends object>(
  read: (id: number, channel: CampusChannelQuery) => Promise<Thing>,
  /** The thing says whose channel it belongs to, whatever the address says. */
  { tellsChannel = false } = {},
) {
  const channel = useCampusChannel()
  const { record, state, open, reload } = useRecord(async (id: number) => {
    const thing = id > 0 ? orMissing(read(id, channel.params()), REFUSED.notThere) : undefined
    if (tellsChannel) channel.belongTo((await thing) ?? {})
    const [found] = await Promise.all([thing, channel.settle()])
    return found
  })

  function enter(query: Record<string, string | undefined>, id?: string): Promise<void> {
    channel.enter(query)
    return open(Math.max(0, Number(id) || 0))
  }

  return { channel, record, state, enter, reload }
}

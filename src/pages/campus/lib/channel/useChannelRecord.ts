/** A page about one thing of the channel: it is read together with the channel, and so again after a login or a claim. */
import { ref } from 'vue'
import { orRefused } from '@/api/helpers'
import type { CampusChannelQuery } from '@/api/modules/campus-channel'
import { useCampusChannel } from '@/composables/useCampusChannel'
import { useRecord } from '@/composables/useRecord'
import { withoutNulls } from '@/utils/fields'

export function useChannelRecord<Thing extends object>(
  read: (id: number, channel: CampusChannelQuery) => Promise<Thing>,
  /** `as` reads the thing. With `tellsChannel` it says whose channel it belongs to, whatever the address says. */
  { tellsChannel = false, as = (thing: Thing) => thing } = {},
) {
  const channel = useCampusChannel()
  /** By which it was asked for: the answer need not repeat it. */
  const id = ref(0)
  const { record, state, open, reload } = useRecord(async (wantedId: number) => {
    id.value = wantedId
    const thing = wantedId > 0 ? orRefused(read(wantedId, channel.params())) : undefined
    if (tellsChannel) channel.belongTo((await thing) ?? {})
    const [found] = await Promise.all([thing, channel.settle()])
    return found && Object.keys(found).length ? as(withoutNulls(found)) : undefined
  })

  function enter(query: Record<string, string | undefined>, wantedId?: string): Promise<void> {
    channel.enter(query)
    return open(Math.max(0, Number(wantedId) || 0))
  }

  return { channel, id, record, state, enter, reload }
}

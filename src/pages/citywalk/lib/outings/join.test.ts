import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { useZoneJoin } from './useZoneJoin'

it('keeps the quarters of a link that did not load, and those that are chosen meanwhile', async () => {
  platform.api({ 'GET /citywalk/zone/hz-canal': fail(500), 'GET /citywalk/zone/nowhere': fail(404) })
  const { model } = await openModel(useZoneJoin)
  const opened = model.open({ zone: 'hz-canal,nowhere' })
  model.toggleZone({ zone_key: 'hz-lakeside', name: '湖滨' })
  await opened
  expect(model.zones.value.map(({ zone_key }) => zone_key)).toEqual(['hz-canal', 'hz-lakeside'])
})

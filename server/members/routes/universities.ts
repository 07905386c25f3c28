/** Universities, with the quarter of the walks next to each. */
import type { campusApi, UniversityRecord } from '@/api/modules/campus'
import { answers, defineFamily, pageOf } from '../../family'
import { SAMPLE_UNIVERSITIES, SAMPLE_ZONES, type SampleUniversity } from '../../samples/places'

function record({ zone, ...university }: SampleUniversity): UniversityRecord {
  const next = SAMPLE_ZONES.find(({ zone_key }) => zone_key === zone)
  return { ...university, logo: '', level_tags: [], nearest_zone: next ? { zone_key: next.zone_key, name: next.name } : null }
}

export default defineFamily({
  spoken: { '/universities': 'school_type' },
  routes: {
    'GET /universities': answers<typeof campusApi.getUniversities>((call) => {
      const city = call.input.city()
      const keyword = call.input.text('keyword', '', 60)
      const found = SAMPLE_UNIVERSITIES.filter(
        (university) => (!city || university.city === city) && university.school_name.includes(keyword),
      )
      const wish = call.input.page()
      const items = found.slice(wish.offset, wish.offset + wish.size).map(record)
      return { ...pageOf(items, found.length, wish), items }
    }),
  },
})

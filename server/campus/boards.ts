/** The board of universities to visit: how many of their students are members, and what there is around them. */
import { defineBoard } from '../rankings/rank-boards'
import { scenePicture } from '../samples/walk-places'
import { placesNear, quarterBy, WORTH_SEEING } from '../places/places'
import { nearestZone, profileOf, UNIVERSITIES } from './universities'

/** In metres: as far as one walks between two lectures. */
const AROUND = 1500

// The keys under weights are the same as those under figures below, so a figure can only be
// renamed in both places at once. The weights add up to 100.
defineBoard('must_learn', {
  name: '必学榜',
  group: 'learn',
  of: ['university'],
  weights: { interaction: 40, position: 35, zone_heat: 25 },
  least: 3,
  candidates: (db, until) => {
    // Counts the checks that were made before that time and had not yet run out then. A school
    // without such a check has no row here, which is why the lookup below falls back to 0.
    const members = db.all<{ school_id: number; count: number }>(
      `SELECT school_id, COUNT(*) AS count FROM student_check
      WHERE state = 'verified' AND created_at < :until AND expires_at > :until GROUP BY school_id`,
      { until },
    )
    return UNIVERSITIES.map((university) => {
      const { school_id, univ_key, school_name, city, district, student_total, latitude, longitude } = university
      const quarter = nearestZone(db, university)
      // A university whose latitude or longitude is 0 gets no position key at all, rather than a
      // position of 0, because spreading a 0 adds nothing.
      return {
        scope: city,
        subject: {
          type: 'university',
          id: school_id,
          key: univ_key,
          name: school_name,
          city,
          zone_name: district,
          student_n: student_total,
          cover: profileOf(university).intro ? scenePicture('campus') : '',
        },
        figures: {
          interaction: members.find((school) => school.school_id === school_id)?.count ?? 0,
          zone_heat: quarter?.zone_key ? quarterBy(quarter.zone_key).heat : 0,
          ...(latitude && longitude && { position: placesNear(db, { latitude, longitude }, AROUND, WORTH_SEEING).length }),
        },
      }
    })
  },
})

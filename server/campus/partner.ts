/** The campus partner, who brings brands to schools: who works for it, and which brands it shows where. */
import { isRun, type Brand } from '../brands/brands'
import { defineFamily, type Call, type Database } from '../family'
import { CAMPUS_BRANDS } from '../samples/campus-channel'
import { SAMPLE_UNIVERSITIES, type SampleUniversity } from '../samples/universities'
import { studentOf } from './students'

export const PARTNER = { id: 1, name: 'Tessmoor' }

/** They see what the partner's events and cases are about without being students. */
export const isPartnerStaff = (db: Database, memberId: number | undefined): boolean =>
  db.has('SELECT 1 FROM campus_partner_staff WHERE member_id = :memberId', { memberId })

export interface PartnerBrand extends Brand {
  /** Where it is shown; everywhere without any. */
  schools: string
}
const BRANDS = `SELECT brand.*, schools FROM campus_brand JOIN brand ON brand.id = brand_id WHERE ${isRun()}`

/** In the order of the wall. */
export const partnerBrands = (db: Database): PartnerBrand[] => db.all<PartnerBrand>(`${BRANDS} ORDER BY campus_brand.id`)
export const partnerBrand = (db: Database, brandId: number): PartnerBrand | undefined =>
  db.one<PartnerBrand>(`${BRANDS} AND brand.id = :brandId`, { brandId })

/** Nobody's school is anywhere. */
export function isShownAt({ schools }: PartnerBrand, schoolId: number): boolean {
  const schoolIds = JSON.parse(schools) as number[]
  return !schoolId || !schoolIds.length || schoolIds.includes(schoolId)
}

export const schoolById = (id: number): SampleUniversity | undefined => SAMPLE_UNIVERSITIES.find(({ school_id }) => school_id === id)

/** The school whose channel somebody looks at: the one that the address names, or else their own. */
export const channelSchool = ({ db, input, visitorId, now }: Pick<Call, 'db' | 'input' | 'visitorId' | 'now'>) =>
  schoolById(input.integer('school_id', 0)) ?? schoolById(studentOf(db, visitorId, now)?.school_id ?? 0)

export default defineFamily({
  tables: `
    CREATE TABLE campus_partner_staff (member_id INTEGER PRIMARY KEY);
    CREATE TABLE campus_brand (id INTEGER PRIMARY KEY, brand_id INTEGER NOT NULL UNIQUE, schools TEXT NOT NULL);
  `,
  personal: { campus_partner_staff: 'delete' },
  catalogues: ['campus_brand'],
  firstData: () => ({
    campus_partner_staff: [{ member_id: 2 }],
    campus_brand: CAMPUS_BRANDS.map((brand, index) => ({ id: index + 1, ...brand })),
  }),
})

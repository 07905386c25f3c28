/** What the page of a school makes of its record: its banner, its links, its places in rankings, and the words for friends. */
import { SURROUNDINGS, type UniversityProfile } from '@/api/modules/university'
import { schoolSearch } from '@/deployment'
import { numberOf, recordOf, textOf } from '@/utils/fields'
import { textsOf, type TextKeys } from '@/utils/i18n'
import { normalizeLevelTags } from '@/subjects/campus/schools'
import { shortCount } from '@/utils/short-count'

const say = textsOf('campus')

const BANNERS = [
  ['#1f3a5f', '#2c5f8a'],
  ['#123b3a', '#1f6f63'],
  ['#3a2456', '#5c3b82'],
  ['#4a2d1c', '#7a4a2b'],
  ['#1c3346', '#31607f'],
  ['#2b2f52', '#474d86'],
]
/** A school without a picture always has the same colours. */
export function bannerOf(school?: string | null): string {
  const name = school ?? ''
  let number = 0
  for (let at = 0; at < name.length; at++) number = (31 * number + name.charCodeAt(at)) % 9973
  const [from, to] = BANNERS[number % BANNERS.length]!
  return `background:linear-gradient(135deg, ${from} 0%, ${to} 100%)`
}

export interface SchoolLink {
  key: 'official' | 'admission' | 'wechat' | 'gaokao' | 'baike'
  label: string
  url: string
  text: string
  /** Helps to find what the school has no link for: by its name, or in the web. */
  search?: 'copy' | 'web'
}
const plain = (url: string) => url.replace(/^https?:\/\//, '').replace(/\/$/, '')

export function linksOf({ links: rawLinks, school_name }: Pick<UniversityProfile, 'links' | 'school_name'>): SchoolLink[] {
  const links = recordOf(rawLinks)
  const name = textOf(school_name).trim()
  const linkOf = (key: SchoolLink['key'], label: TextKeys['campus'], address?: string): SchoolLink => {
    const url = textOf(address).trim()
    return { key, label: say(label), url, text: plain(url) }
  }
  const lookUp = (link: SchoolLink, site: string, words: TextKeys['campus']): SchoolLink =>
    link.url || !name || !site ? link : { ...link, url: site + encodeURIComponent(name), text: say(words, { name }), search: 'web' }
  const account = textOf(links.wechat_mp).trim()
  const wechat: SchoolLink = { key: 'wechat', label: say('wechat'), url: '', text: account }

  return [
    linkOf('official', 'officialSite', links.official_site),
    linkOf('admission', 'admission', links.admission_site),
    account || !name ? wechat : { ...wechat, text: say('searchWechat'), search: 'copy' as const },
    lookUp(linkOf('gaokao', 'gaokao', links.sun_gaokao_url), schoolSearch.admissions, 'searchGaokao'),
    lookUp(linkOf('baike', 'baike', links.baike_url), schoolSearch.encyclopedia, 'searchBaike'),
  ].filter(({ text }) => text)
}

/** "综合:1,理工:0" names one place: nobody is in place 0. */
export const rankingsOf = (ranks: unknown): { name: string; place: string }[] =>
  textOf(ranks)
    .split(',')
    .filter(Boolean)
    .map((piece) => ({ name: piece.slice(0, piece.lastIndexOf(':')).trim(), place: piece.slice(piece.lastIndexOf(':') + 1).trim() }))
    .filter(({ name, place }) => name && place && place !== '0')

/** How many study there: a number, words, or nothing where the server means something else by it. */
export const studentsOf = ({ scale }: Pick<UniversityProfile, 'scale'>): string => (numberOf(scale) > 0 ? shortCount(scale) : textOf(scale))

export function describeSchool(school: UniversityProfile): string {
  const { school_name, school_type, campus_n, campuses, address, nearest_zone: zone, counts = {} } = school
  const students = studentsOf(school)
  const sites = campus_n || campuses?.length || 0
  const parts = [
    normalizeLevelTags(school.level_tags).slice(0, 2).join('、'),
    school_type,
    students && say('shareStudents', { n: students }),
    sites > 0 && say('shareCampuses', { n: sites }),
    address && [...address].slice(0, 24).join(''),
  ].filter(Boolean)
  // Some servers send the sum alone.
  const around = numberOf(counts) || SURROUNDINGS.reduce((sum, kind) => sum + numberOf(counts[kind]), 0)
  const zoneName = zone?.name || zone?.zone_name
  return [
    [school_name || say('archive'), parts.join('·')].filter(Boolean).join('｜'),
    zoneName && say('shareZone', { name: zoneName }),
    around > 0 && say('shareAround', { n: around }),
    say('shareEnd'),
  ]
    .filter(Boolean)
    .join('')
}

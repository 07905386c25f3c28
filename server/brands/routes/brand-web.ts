/** Where the printed code of a brand leads whose guest scans it with the phone's own camera: a card, and the way into the app. */
import { benefitsLeft, type Benefit } from '../../coupons/brand-benefits'
import { addressInCity, channelQuery, hoursOf, isRun, type Brand, type Store } from '../brands'
import { followerCount } from '../../friends/follows'
import { levelOf } from '../../eggs/levels'
import type { Member } from '../../members/members'
import { memberDishesOf } from '../../dining/menus'
import { OWN_WORDS, type Post } from '../../community/posts'
import { Answer, defineFamily, unsigned, type Call } from '../../family'
import { inEnglish } from '../../translation'
import { appendQuery } from '@/utils/query'

const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const WORDS = {
  zh: {
    open: '在 Pembrik 里打开',
    enter: '进店看看',
    all: '所有品牌',
    pick: '挑一家常去的，看看有什么等着你',
    waits: '这里有什么',
    member: '会员',
    gift: '会员赠',
    followers: '粉丝',
    posts: '最近的动态',
    profile: '看 TA 的主页',
  },
  en: {
    open: 'Open in Pembrik',
    enter: 'Come in',
    all: 'All brands',
    pick: 'Choose one you like and see what waits for you',
    waits: 'What waits here',
    member: 'Members',
    gift: 'Free for members',
    followers: 'followers',
    posts: 'Latest posts',
    profile: 'Open their page',
  },
}
const MOST_ROWS = 3

interface Row {
  title: string
  note: string
  image: string
  to: string
}

/** What the brand gives away, then what its members pay less for: each leads to where it can be had. */
function rowsOf({ db }: Call, { id }: Brand, words: (typeof WORDS)['zh']): Row[] {
  const treats = db
    .all<Benefit>('SELECT * FROM brand_benefit WHERE brand_id = :id ORDER BY id', { id })
    .filter((benefit) => benefitsLeft(db, benefit) > 0)
    .map(({ title, description, image }) => ({ title, note: description, image, to: `/pages/venue/brand/benefit?brand_id=${id}` }))
  const dishes = memberDishesOf(db, id).map(({ name, image, member_price, id: item }) => ({
    title: name,
    note: member_price ? `${words.member} ¥${member_price}` : words.gift,
    image: image ?? '',
    to: `/pages/venue/brand/dish-detail?brand_id=${id}&item_id=${item}&kind=member`,
  }))
  return [...treats, ...dishes].slice(0, MOST_ROWS)
}

const STYLE = `
:root{color-scheme:light dark;--ground:#f5f5f5;--card:#fff;--text:#171717;--second:#5c5c5c;--line:#ececec}
@media(prefers-color-scheme:dark){:root{--ground:#121212;--card:#1e1e1e;--text:#f5f5f5;--second:#b0b0b0;--line:#333}}
*{box-sizing:border-box}body{max-width:480px;min-height:100vh;margin:0 auto;padding-bottom:96px;background:var(--ground);color:var(--text);font:15px/1.5 -apple-system,"PingFang SC","HarmonyOS Sans SC","Noto Sans SC","Noto Sans CJK SC",Roboto,sans-serif}
a{color:inherit;text-decoration:none}.front{display:block;width:100%;height:194px;object-fit:cover;object-position:bottom}
.card{position:relative;margin:12px 16px 0;padding:16px;border-radius:14px;background:var(--card)}.front+.card{margin-top:-2px;padding-top:44px}
.logo{position:absolute;top:-32px;left:12px;width:74px;height:74px;padding:4px;border-radius:23px;background:var(--card)}
h1{margin:0;font-size:22px;line-height:30px}h2{margin:24px 16px 0;font-size:18px}p{margin:0;color:var(--second)}
.row{display:flex;align-items:center;gap:12px;padding:12px 0}.row+.row{border-top:1px solid var(--line)}.list{padding-block:4px}
.row img{flex:none;width:56px;height:56px;border-radius:12px;object-fit:cover}.row b{display:block;font-weight:600}.row .face{width:60px;height:60px;border-radius:50%}.said{margin-top:8px;padding:12px 0;border-top:1px solid var(--line)}.row span{color:var(--second);font-size:13px}
.bar{position:fixed;inset:auto 0 0;max-width:480px;margin:auto;padding:12px 16px calc(12px + env(safe-area-inset-bottom));background:var(--card)}
.go{display:block;padding:12px;border-radius:24px;background:#f5a623;color:#171717;font-size:16px;font-weight:600;text-align:center}`

function firstPicture(images: string): string {
  const [first] = JSON.parse(images) as string[]
  return first ? `<img src="${escaped(first)}" alt="">` : ''
}

function card(call: Call, brand?: Brand, member?: Member): Answer {
  const { db, headers, input } = call
  const language = /^en/i.test(String(headers['accept-language'] ?? '')) ? 'en' : 'zh'
  const words = WORDS[language]
  const say = (text: string) => escaped(language === 'en' ? inEnglish(text) : text)
  const link = (to: string, inner: string, name = '') => `<a class="${name}" href="${escaped(to)}" target="_top">${inner}</a>`
  const picture = (row: { image: string; title: string; note: string; to: string }) =>
    link(row.to, `<img src="${escaped(row.image)}" alt=""><div><b>${say(row.title)}</b><span>${say(row.note)}</span></div>`, 'row')
  const page = (title: string, body: string, to: string, action: string) =>
    new Answer(
      'text/html; charset=utf-8',
      `<!doctype html><html lang="${language}"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1,viewport-fit=cover"><title>${escaped(title)}</title>
<style>${STYLE}</style>${body}<div class="bar">${link(to, action, 'go')}</div></html>`,
    )
  // The app shows this page, too: there the way leads on, not in.
  const isInApp = input.text('from', '') === 'miniprogram'
  if (member) {
    // No more than everybody reads on the member's page in the app.
    const posts = db.all<Post>(`${OWN_WORDS} LIMIT ${MOST_ROWS}`, { memberId: member.id, me: 0 })
    const facts = `Lv.${levelOf(member.growth).level} ${say(levelOf(member.growth).name)} · ${followerCount(db, 'member', member.id)} ${words.followers}`
    const postLinks = posts.map(({ id, title, content, images }) =>
      link(
        `/pages/community/detail?id=${id}`,
        `${firstPicture(images)}<div><b>${escaped(title || Array.from(content).slice(0, 60).join(''))}</b></div>`,
        'row',
      ),
    )
    const body = `<div class="card list"><div class="row">${member.avatar ? `<img class="face" src="${escaped(member.avatar)}" alt="">` : ''}<div><h1>${escaped(member.nickname)}</h1><p>${facts}</p></div></div>${member.signature ? `<p class="said">${escaped(member.signature)}</p>` : ''}</div>
${postLinks.length ? `<h2>${words.posts}</h2><div class="card list">${postLinks.join('')}</div>` : ''}
${brand ? `<div class="card list">${picture({ title: brand.name, note: brand.slogan, image: brand.logo, to: `/pages/venue/brand/index?id=${brand.id}` })}</div>` : ''}`
    return page(member.nickname, body, `/pages/user/user-profile/index?id=${member.id}`, isInApp ? words.profile : words.open)
  }
  if (!brand) {
    const brands = db
      .all<Brand>(`SELECT * FROM brand WHERE ${isRun()} ORDER BY fans DESC LIMIT 8`)
      .map(({ id, name, slogan, logo }) => picture({ title: name, note: slogan, image: logo, to: `/pages/venue/brand/index?id=${id}` }))
    const body = `<div class="card"><h1>${words.all}</h1><p>${words.pick}</p></div><div class="card list">${brands.join('')}</div>`
    return page(words.all, body, '/pages/venue/brand/list', isInApp ? words.all : words.open)
  }
  const stores = db.all<Store>('SELECT * FROM store WHERE brand_id = :id ORDER BY id LIMIT 3', { id: brand.id })
  const rows = rowsOf(call, brand, words).map(picture)
  const body = `<img class="front" src="${escaped(brand.cover_image)}" alt="">
<div class="card"><img class="logo" src="${escaped(brand.logo)}" alt=""><h1>${escaped(brand.name)}</h1><p>${escaped(brand.slogan)}</p></div>
${stores.length ? `<div class="card list">${stores.map((store) => `<div class="row"><div><b>${escaped(store.name)} · ${say(hoursOf(store))}</b><span>${escaped(addressInCity(store))}</span></div></div>`).join('')}</div>` : ''}
${rows.length ? `<h2>${words.waits}</h2><div class="card list">${rows.join('')}</div>` : ''}`
  const inside = appendQuery(`/pages/venue/brand/index?id=${brand.id}`, channelQuery(call))
  return page(brand.name, body, inside, isInApp ? words.enter : words.open)
}

const brandIn = ({ db, params }: Call) => db.one<Brand>(`SELECT * FROM brand WHERE id = :id AND ${isRun()}`, { id: Number(params.id) || 0 })

export default defineFamily({
  siteRoutes: {
    'GET /h5web/brand': unsigned((call) => card(call)),
    // Codes outlive brands: an old one shows the others.
    'GET /h5web/brand/:id': unsigned((call) => card(call, brandIn(call))),
    // Whoever has left is nobody here, and the brand stands alone.
    'GET /h5web/brand/:id/member': unsigned((call) =>
      card(
        call,
        brandIn(call),
        call.db.one<Member>('SELECT * FROM member WHERE id = :id AND disabled_at IS NULL', { id: Number(call.query.user_id) || 0 }),
      ),
    ),
  },
})

/** Where the printed code of a brand leads whose guest scans it with the phone's own camera: a card, and the way into the app. */
import type { Brand } from '../domain/brands'
import { Answer, defineFamily, unsigned, type Call } from '../family'

/**
 * Turns the five characters HTML treats specially into numeric references, so `<` becomes `&#60;`.
 * Both kinds of quote are covered because the result also goes inside the `src` attribute.
 */
const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

const WORDS = { zh: { open: '在 Pembrik 里打开', all: '所有品牌' }, en: { open: 'Open in Pembrik', all: 'All brands' } }

function card({ headers }: Call, brand?: Brand): Answer {
  // Only the start of the header counts: `en-GB,zh;q=0.8` gives English, while `fr,en;q=0.9` and a
  // missing header both give Chinese.
  const language = /^en/i.test(String(headers['accept-language'] ?? '')) ? 'en' : 'zh'
  const words = WORDS[language]
  const to = brand ? `/pages/venue/brand/index?id=${brand.id}` : '/pages/venue/brand/list'
  // Escaped once here, because the same title is printed twice, in the page's title and in its
  // heading.
  const title = escaped(brand?.name ?? words.all)
  return new Answer(
    'text/html; charset=utf-8',
    `<!doctype html><html lang="${language}"><meta charset="utf-8"><meta name="viewport" content="width=device-width,initial-scale=1"><title>${title}</title>
<style>
body{display:grid;place-content:center;justify-items:center;min-height:100vh;margin:0;background:#f5f5f5;color:#171717;font:16px/1.6 system-ui,sans-serif;text-align:center}
img{width:96px;height:96px;border-radius:28px}h1{margin:16px 0 0;font-size:24px}p{margin:0 0 24px;color:#737373}
a{padding:12px 32px;border-radius:24px;background:#f5a623;color:#171717;font-weight:600;text-decoration:none}
</style>
${brand ? `<img src="${escaped(brand.logo)}" alt="">` : ''}<h1>${title}</h1><p>${escaped(brand?.slogan ?? '')}</p><a href="${to}" target="_top">${words.open}</a></html>`,
  )
}

/**
 * An id that is no number becomes NaN and then 0, so the query still gets a number. When no row
 * matches, the card is drawn without a brand and its button leads to the list.
 */
export default defineFamily({
  siteRoutes: {
    'GET /h5web/brand': unsigned((call) => card(call)),
    // Codes outlive brands: an old one shows the others.
    'GET /h5web/brand/:id': unsigned((call) =>
      card(call, call.db.one<Brand>('SELECT * FROM brand WHERE id = :id', { id: Number(call.params.id) || 0 })),
    ),
  },
})

import { expect, it } from 'vitest'
import { parseRichText, splitAtLinks, type RichNode } from './rich-text'

const markup = (nodes: RichNode[]): string =>
  nodes
    .map((node) =>
      node.type === 'text'
        ? node.text
        : `<${[
            node.name,
            ...Object.entries(node.attrs)
              .filter(([, value]) => value)
              .map(([name, value]) => `${name}=${value}`),
          ].join(' ')}>${markup(node.children)}</${node.name}>`,
    )
    .join('')

it.each([
  ['<p>满 <b>50</b> 枚&nbsp;可换</p>', '<p>满 <b>50</b> 枚\u00A0可换</p>'],
  ['<img src="https://a.cn/x.png" onerror="alert(1)">', '<img src=https://a.cn/x.png style=max-width:100%;height:auto;></img>'],
  [
    '<img src="data:image/png;base64,AA"><img src="data:text/html,x">',
    '<img src=data:image/png;base64,AA style=max-width:100%;height:auto;></img><img style=max-width:100%;height:auto;></img>',
  ],
  ['<p onclick=steal()>a</p><script>alert(1)</script>b<style>p{}</style>', '<p>a</p>b'],
  ['<scr<script>ipt>alert(1)</script>x', '<scrx'],
  [
    '<a href="javascript:alert(1)">x</a><a href="/pages/task/detail?id=3">y</a>',
    '<a>x</a><a href=/pages/task/detail?id=3 style=color:var(--brand-ink);text-decoration:underline>y</a>',
  ],
  [
    '<a href="file:///etc/passwd">x</a><a href="http://">x</a><a href="https://a.cn" style="color:red">y</a>',
    '<a>x</a><a>x</a><a href=https://a.cn style=color:red;color:var(--brand-ink);text-decoration:underline>y</a>',
  ],
  ['<a href="&#106;avascript:alert(1)">x</a><iframe src="https://evil"></iframe>', '<a>x</a>'],
  ['<p style="color:red;background:url(https://evil)">x', '<p style=color:red>x</p>'],
  ['<custom>kept</custom> 1 < 2', 'kept 1 < 2'],
  [undefined, ''],
])('%s', (html, expected) => {
  expect(markup(parseRichText(html))).toBe(expected)
})

it('keeps words readable on a dark page', () => {
  const html =
    '<p style="color:#333;background-color:#fff">a</p><p style="COLOR: rgb(51, 51, 51)">b</p><p style="color:black;font-weight:600">c</p><p style="color:#ffd27a">d</p><p style="color:#B91C1C">e</p>'
  expect(markup(parseRichText(html, true))).toBe(
    '<p>a</p><p>b</p><p style=font-weight:600>c</p><p style=color:rgb(255,210,122)>d</p><p style=color:rgb(213,117,117)>e</p>',
  )
})

it('gives lines with links as words, and leaves the others alone', () => {
  expect(
    splitAtLinks(
      parseRichText(
        '<p>plain</p>see <b><a href="https://a.cn">us</a></b><br>soon<ul><li>a</li><li>call <a href="tel:110">110</a></li></ul>',
      ),
    ),
  ).toMatchObject([
    { nodes: [{ name: 'p' }] },
    { words: [{ text: 'see ' }, { text: 'us', href: 'https://a.cn' }, { text: '\n' }, { text: 'soon' }] },
    { nodes: [{ name: 'li' }] },
    { words: [{ text: 'call ' }, { text: '110', href: 'tel:110' }] },
  ])
})

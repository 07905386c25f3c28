/** The agreement between a merchant and the platform, for when the server sends no other one. */
import { CHINESE, getLocale } from '@/utils/i18n'

/**
 * The title carries its own number, as "4. Fees" does, while clauses come without one:
 * builtInAgreement adds it. A number typed into a clause would show twice where the article has
 * more than one.
 */
type Article = [title: string, clauses: string[]]

/**
 * The same eight articles as in ENGLISH_ARTICLES, with as many clauses in each. Only their order
 * ties the two lists together, so a clause added, moved or dropped in one needs the same change in
 * the other.
 */
const CHINESE_ARTICLES: Article[] = [
  ['一、协议的接受', ['本协议对商家和平台都有约束力。在本页勾选同意并完成电子签名，表示接受本协议的全部条款。']],
  ['二、服务内容', ['平台为商家提供商品展示、交易撮合、营销推广和数据分析等服务。', '平台调整服务内容时，会提前 7 天公告。']],
  [
    '三、商家义务',
    [
      '提供真实、完整、有效的信息和资质。',
      '保证商品质量，符合国家标准和自己的承诺。',
      '按约定发货、接待和售后，及时回复顾客。',
      '遵守法律法规，不做虚假宣传。',
    ],
  ],
  ['四、费用和结算', ['平台不收取保证金。', '服务费按成交金额的一定比例收取，比例以平台公示为准。', '每月 5 日前结算上一个月的费用。']],
  ['五、知识产权', ['商家对上传的文字、图片和标识拥有合法权利。', '商家许可平台在提供服务的范围内使用这些内容。']],
  ['六、违约责任', ['商家违反本协议的，平台可以视情况提醒、限制功能、下架商品，直至终止服务。', '一方给另一方造成损失的，应当赔偿。']],
  ['七、争议解决', ['本协议适用中华人民共和国法律。', '发生争议先协商；协商不成的，由平台所在地的人民法院管辖。']],
  ['八、其他', ['本协议自电子签名完成时生效。', '协议内容变更时，平台会公告。', '本协议一式两份，双方各执一份，效力相同。']],
]

const ENGLISH_ARTICLES: Article[] = [
  [
    '1. Acceptance',
    [
      'This agreement binds the merchant and the platform. Whoever ticks consent on this page and signs electronically accepts all of its terms.',
    ],
  ],
  [
    '2. Services',
    [
      'The platform shows products, brings buyers and sellers together, and offers marketing and data analysis.',
      'Changes to the services are announced 7 days ahead.',
    ],
  ],
  [
    '3. What merchants owe',
    [
      'True, complete and valid information and qualifications.',
      'Products of the promised quality that meet national standards.',
      'Delivery, service and after-sales care as agreed, and timely answers.',
      'Respect for the law, and no misleading claims.',
    ],
  ],
  [
    '4. Fees',
    [
      'There is no deposit.',
      'The service fee is a share of turnover at the rates that the platform announces.',
      "The previous month's fees are settled before the 5th of each month.",
    ],
  ],
  [
    '5. Intellectual property',
    [
      'Merchants hold the rights in the texts, pictures and marks that they upload.',
      'They license the platform to use these within the service.',
    ],
  ],
  [
    '6. Breach',
    [
      'Depending on the case the platform may warn, limit functions, take down products or end the service.',
      'Whoever causes the other side a loss compensates for it.',
    ],
  ],
  [
    '7. Disputes',
    [
      "The law of the People's Republic of China applies.",
      "Disputes are negotiated first; failing that, the court at the platform's seat decides.",
    ],
  ],
  [
    '8. Other terms',
    [
      'The agreement is in force from the electronic signature on.',
      'Changes are announced.',
      'There are two copies of equal force, one for each side.',
    ],
  ],
]

/**
 * The text goes into the markup unescaped, which is how the bold title gets through. A less-than
 * sign or an ampersand in an article has to be written as an entity.
 */
const line = (text: string) => `<p style="line-height:1.6">${text}</p>`

/**
 * The locale is read at each call, so after a change of language the text has to be asked for
 * again. Any locale but CHINESE gives English.
 */
export function builtInAgreement(): string {
  const isChinese = getLocale() === CHINESE
  const heading = isChinese
    ? 'Velquor 旗下积分兑换平台 Pembrik 商家入驻协议'
    : 'Merchant settlement agreement of Pembrik, the points-exchange platform of Velquor'
  const articles = isChinese ? CHINESE_ARTICLES : ENGLISH_ARTICLES
  // Clauses are numbered only where there are several: "4. Fees" is followed by "1. There is no
  // deposit." and two more, while the one clause of "1. Acceptance" stands bare. Without the empty
  // separator, join would put commas between the paragraphs.
  return [
    `<h3>${heading}</h3>`,
    ...articles.flatMap(([title, clauses]) => [
      line(`<strong>${title}</strong>`),
      ...clauses.map((clause, index) => line(clauses.length > 1 ? `${index + 1}. ${clause}` : clause)),
    ]),
  ].join('')
}

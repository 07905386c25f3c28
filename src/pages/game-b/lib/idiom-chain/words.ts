/** The idioms of the chain, and which characters sound alike. */

/** Each idiom begins with the last character of the one before: 面红耳赤, 赤胆忠心, 心安理得 … */
const CHAINS = [
  '面红耳赤胆忠心安理得不偿失而复得意忘形形色色彩缤纷至沓来龙去脉',
  '无微不至高无上下一心平气和蔼可亲密无间不容发扬光大显身手到擒来',
  '空前绝后继有人杰地灵机一动手动脚踏实地大物博古通今非昔比比皆是非分明',
  '瓜熟蒂落落大方方面面目全非同小可歌可泣不成声势浩大同小异想天开门见山穷水尽',
  '思前想后顾之忧国忧民不聊生离死别有洞天真烂漫不经心花怒放任自流芳百世外桃源远流长',
  '情投意合二为一举成名副其实心实意犹未尽心尽力不从心旷神怡然自得心应手忙脚乱',
  '千方百计上心来日方长篇大论功行赏心悦目瞪口呆若木鸡犬不宁死不屈指可数',
]
const idiomsIn = (chain: string) => Array.from({ length: (chain.length - 1) / 3 }, (_, i) => chain.slice(3 * i, 3 * i + 4))
export const IDIOM_CHAIN_IDIOMS: readonly string[] = CHAINS.flatMap(idiomsIn)

/** A chain may begin with these. */
export const IDIOM_CHAIN_KEY_CHARS: readonly string[] = [...'面心得来无大手人空天山一名千长方思情']

export const IDIOM_CHAIN_HOMOPHONE_GROUPS: readonly string[] = (
  '心新欣辛 得德 失师诗狮 形行型刑 分纷芬 赤翅斥 至志治制质 上尚 和合河盒禾 手首守 后候厚 人仁 动洞冻 脚角饺 地弟第递 ' +
  '今金斤巾 比笔 是世事市试 声生升 意异易义艺 一衣依医 怡宜移疑 名铭鸣 落洛络 方芳 非飞 可渴 泣气器汽 山衫删 尽进近 忧优悠 ' +
  '天添 流留刘 源圆园原元 长常肠尝 实石时十识 力立利历 计技记季 目木牧 鸡机基积 思丝司私 情晴 千牵铅签 屈区驱'
).split(' ')

const groupByChar = new Map(IDIOM_CHAIN_HOMOPHONE_GROUPS.flatMap((group, index) => [...group].map((char) => [char, index] as const)))

export const idiomsByFirstChar = new Map<string, string[]>()
for (const idiom of IDIOM_CHAIN_IDIOMS) idiomsByFirstChar.set(idiom[0]!, [...(idiomsByFirstChar.get(idiom[0]!) ?? []), idiom])

export const idiomFirstChar = (text = ''): string => [...text.trim()][0] ?? ''
export const idiomLastChar = (text = ''): string => [...text.trim()].at(-1) ?? ''

/** Whether both begin with the same character, or with two that sound alike. */
export function idiomChainLinks(one: string, other: string): boolean {
  const [a, b] = [idiomFirstChar(one), idiomFirstChar(other)]
  if (!a || !b) return false
  return a === b || (groupByChar.has(a) && groupByChar.get(a) === groupByChar.get(b))
}

/** Every idiom that can follow a character. */
export function idiomChainCandidates(text: string): string[] {
  const first = idiomFirstChar(text)
  const group = IDIOM_CHAIN_HOMOPHONE_GROUPS[groupByChar.get(first) ?? -1] ?? first
  return [...group].flatMap((char) => idiomsByFirstChar.get(char) ?? [])
}

/** Idioms to be guessed from a few words and their meaning. */
import type { TextPair } from '@/utils/i18n'

export interface IdiomRiddle {
  id: string
  answer: string
  /** Four at most. */
  clueWords: readonly string[]
  meaning: string
}

/** No clue holds a character of its answer. */
const ROWS: [answer: string, clues: TextPair, meaning: TextPair][] = [
  ['守株待兔', ['农夫 树桩 干等', 'farmer stump waiting'], ['不出力，只盼好运自己送上门', 'Waiting for luck instead of working']],
  ['画蛇添足', ['比赛 尾巴 多余', 'painter snake feet'], ['做了不必做的事，反而弄坏了', 'Spoiling a thing by adding to it']],
  ['亡羊补牢', ['丢失 修圈 不晚', 'sheep fence repair'], ['出了错马上改，还来得及', 'Mending a fault before more is lost']],
  ['井底之蛙', ['洞口 天空 眼界', 'frog well sky'], ['见识少，还以为什么都懂', 'Knowing little of the world outside']],
  ['狐假虎威', ['森林 借势 吓人', 'fox tiger borrowed'], ['靠别人的势力欺负人', "Frightening others with somebody else's power"]],
  ['掩耳盗铃', ['小偷 响声 自欺', 'thief bell ears'], ['骗自己，以为别人也不知道', 'Fooling nobody but oneself']],
  ['对牛弹琴', ['音乐 听众 白费', 'music cow deaf'], ['说话不看人，讲了也没用', "Talking to somebody who can't follow"]],
  ['叶公好龙', ['墙画 真身 害怕', 'dragon paintings fear'], ['嘴上说喜欢，真来了却怕', 'Loving a thing only until it turns up']],
  ['拔苗助长', ['田里 心急 枯死', 'seedling pulling hurry'], ['太着急，反而把事情弄坏', 'Spoiling things by hurrying them']],
  ['杯弓蛇影', ['喝酒 墙上 多疑', 'cup reflection fright'], ['疑神疑鬼，自己吓自己', "Being scared of what isn't there"]],
  ['一箭双雕', ['射手 大鸟 同时', 'arrow two birds'], ['只做了件小事，却得到两样好处', 'Getting two things done at once']],
  ['三心二意', ['犹豫 分神 摇摆', 'wavering distracted undecided'], ['想来想去，总是不专注', "Never quite making up one's mind"]],
  ['四面八方', ['东 南 西 北', 'north south east west'], ['周围各处，到处都是', 'From everywhere around']],
  ['五颜六色', ['彩虹 花园 气球', 'rainbow garden balloons'], ['花花绿绿，非常好看', 'In many bright colours']],
  ['七上八下', ['水桶 不安 心跳', 'heartbeat buckets nervous'], ['心里慌，安静不了', 'Feeling worried and restless']],
  ['九牛一毛', ['极少 大群 渺小', 'cattle hair tiny'], ['在很多里面，只占极小的份', 'Too little to matter']],
  ['十全十美', ['满分 完整 无缺', 'perfect complete flawless'], ['样样都好，没有缺点', 'Good in every way']],
  ['百发百中', ['靶心 弓箭 神射手', 'target bow bullseye'], ['每次都打准，从不落空', 'Hitting the mark each time']],
  ['千军万马', ['战场 队伍 气势', 'battlefield army horses'], ['人数众多，声势很大', 'A huge and mighty force']],
  ['马到成功', ['出征 祝福 很快', 'horse wish quick'], ['刚开始就顺利拿下', 'Winning as soon as one begins']],
  ['走马观花', ['骑行 匆忙 粗看', 'horseback flowers glance'], ['匆匆看过，没有细看', 'Looking at things in a hurry']],
  ['虎头蛇尾', ['开始 结束 松劲', 'tiger snake ending'], ['起初很有劲，后来草草收场', 'Beginning strongly, ending weakly']],
  ['画龙点睛', ['眼珠 妙笔 腾飞', 'dragon eyes brush'], ['加上最关键的那笔，立刻生动', 'The last touch that brings it to life']],
  ['鸡飞狗跳', ['院子 乱叫 惊慌', 'rooster dog uproar'], ['到处乱糟糟，不得安宁', 'Noise and chaos everywhere']],
  ['守口如瓶', ['秘密 闭嘴 可靠', 'secret lips bottle'], ['别人的话，绝不说出去', 'Never letting a secret out']],
  ['口是心非', ['嘴上 想法 相反', 'mouth heart opposite'], ['说的和想的不一样', 'Saying one thing, thinking another']],
  ['心花怒放', ['笑容 高兴 激动', 'smile joy blossom'], ['非常高兴，快乐极了', 'Being as happy as can be']],
  ['专心致志', ['上课 安静 投入', 'study focus quiet'], ['精神集中，不想别的', "Giving something one's whole attention"]],
  ['一目十行', ['读书 飞快 眼睛', 'reading fast lines'], ['看书看得非常快', 'Taking in a page at a glance']],
  ['一言为定', ['约好 拉钩 算数', 'promise handshake settled'], ['说好了就不再改', 'Agreed, and no going back']],
  ['一帆风顺', ['大海 小船 平安', 'sea sail smooth'], ['事情办得没有半点阻碍', 'Going well all the way']],
  ['风和日丽', ['春游 晴朗 温暖', 'spring sunshine breeze'], ['天气晴好，适合出门', 'Fine weather for a day out']],
  ['风雨同舟', ['困难 互助 伙伴', 'storm boat together'], ['遇到难处，大家齐心渡过', 'Standing together in hard times']],
  ['倾盆大雨', ['雷声 湿透 乌云', 'thunder clouds soaked'], ['水像从天上泼下来', 'Water pouring from the sky']],
  ['冰天雪地', ['寒冬 北方 结冻', 'winter frozen white'], ['到处白茫茫，冷极了', 'Cold and white wherever one looks']],
  ['雪中送炭', ['寒冷 急需 帮助', 'cold coal help'], ['别人最难的时候伸手', 'Helping when help is needed most']],
  ['锦上添花', ['更好 装饰 喜事', 'brocade flowers better'], ['本来就好，又变得更好', 'Making a good thing even better']],
  ['水落石出', ['真相 查明 河底', 'river stones truth'], ['事情终于弄清楚了', 'The truth comes out at last']],
  ['水滴石穿', ['屋檐 坚持 多年', 'drops stone patience'], ['力量虽小，天天做也能成', 'Small efforts win in the end']],
  ['海底捞针', ['大洋 细小 难找', 'ocean needle search'], ['几乎不可能找到', 'Almost impossible to find']],
  ['山清水秀', ['风景 江南 游玩', 'landscape green clear'], ['景色优美，空气好', 'Beautiful countryside']],
  ['开门见山', ['直说 爽快 不绕弯', 'frank direct opening'], ['说话直接，不兜圈子', 'Coming straight to the point']],
  [
    '愚公移山',
    ['老人 挖土 子孙', 'grandfather mountains digging'],
    ['不怕困难，一代接一代地干', 'Moving the biggest thing by never giving up'],
  ],
  ['人山人海', ['节日 广场 拥挤', 'crowd festival square'], ['挤得走不动', 'So full that nobody can move']],
  ['鹤立鸡群', ['出众 高个子 显眼', 'crane tall outstanding'], ['在大家中间特别突出', 'Standing out among others']],
  ['如鱼得水', ['自在 合适 环境', 'fish ease fitting'], ['到了最适合自己的地方', "Being in one's element"]],
  ['九死一生', ['危险 脱身 幸运', 'danger escape luck'], ['经历大难，侥幸活下来', "Barely getting away with one's life"]],
  ['胸有成竹', ['画家 把握 从容', 'painter bamboo confident'], ['动手之前已经想好了', 'Having it all worked out beforehand']],
  ['目瞪口呆', ['惊讶 愣住 哑了', 'shock staring speechless'], ['吃惊得说不出话', 'Too surprised to speak']],
  ['手忙脚乱', ['慌张 着急 没头绪', 'flustered rushing muddle'], ['做事慌张，没有条理', 'Doing everything at once, in a panic']],
  ['废寝忘食', ['睡觉 吃饭 用功', 'sleep meals work'], ['太专注，连休息都顾不上', 'Too busy to rest or eat']],
  ['半途而废', ['放弃 中间 没做完', 'halfway quitting unfinished'], ['事情没做完就停下', 'Giving up before the end']],
  ['刻舟求剑', ['过河 记号 找不回', 'boat sword mark'], ['情况变了，还用老办法', 'Using an old way when things have changed']],
  ['自相矛盾', ['武器 前后 说不通', 'spear shield contradiction'], ['说的话前后对不上', "Saying things that can't both be true"]],
  ['塞翁失马', ['老人 坏事 好事', 'horse lost blessing'], ['看着倒霉，也许会变好', 'Bad luck that may turn out well']],
  ['闻鸡起舞', ['清晨 练剑 勤奋', 'dawn sword diligent'], ['天没亮就开始练功', 'Practising hard from early morning']],
  ['纸上谈兵', ['空想 将军 没经验', 'paper general theory'], ['只会讲道理，不会实际做', 'All theory and no practice']],
  ['熟能生巧', ['练习 卖油 技术', 'practice skill oil'], ['练得多了，自然就做得好', 'Doing it well after doing it often']],
  ['班门弄斧', ['木匠 高手 炫耀', 'carpenter axe boasting'], ['在行家面前显本事', 'Showing off before an expert']],
  ['望梅止渴', ['行军 酸果 想象', 'plums thirst army'], ['用空想安慰自己', 'Comforting oneself with a mere hope']],
]

const split = (clues: string) => clues.split(' ')

export const IDIOM_CHAIN_GUESS_BANK: readonly IdiomRiddle[] = ROWS.map(([answer, clues, meaning]) => ({
  id: answer,
  answer,
  clueWords: split(clues[0]),
  meaning: meaning[0],
}))

export const RIDDLE_TEXTS = Object.fromEntries(ROWS.map(([answer, clues, meaning]) => [answer, { clues, meaning }]))

/** The app's own emoji: their pictures look the same on every phone. */

/** File names before the underscore and number, then emoji and label in turn. The order is the number in stored texts: only add at the end. */
const GROUPS: [file: string, entries: string][] = [
  [
    'happy',
    '😀 大笑 😃 露齿大笑 😄 眉开眼笑 😁 露齿笑 😆 乐开花 😅 尴尬笑 🤣 笑翻 😂 笑哭 😊 微笑 😇 天使笑 🙂 浅笑 😍 花痴 😘 飞吻 😜 吐舌 😎 墨镜酷 🤩 崇拜',
  ],
  ['sad', '😭 大哭 😢 难过 🥺 求求 😤 生气哼 😡 暴怒 🤔 思考 🙄 翻白眼 😴 睡觉'],
  ['gesture', '👍 点赞 👎 踩 👏 鼓掌 🙌 欢呼 💪 加油 🤝 握手 \u2764\uFE0F 爱心 💔 心碎'],
  ['mood', '🔥 火热 ⭐ 星星 ✨ 闪闪 🎉 庆祝 🎊 礼花 🎁 礼物 💰 金币 💎 钻石'],
  ['animal', '😺 喵开心 😸 喵眯眼笑 🙈 捂眼 🐶 汪星人'],
  ['nature', '🌸 樱花 🌹 玫瑰 🍀 四叶草 🌈 彩虹'],
  ['life', '☕ 咖啡 🎂 蛋糕 🍰 甜点 🎵 音乐 🎶 音符 📷 拍照 🎮 游戏 🏀 篮球'],
  ['mark', '✅ 完成 ❌ 错误 ❓ 问号 💯 满分 🔒 锁 🚀 起飞 💡 灯泡 📌 图钉'],
]

/** Emoji, label and file name of those that have a file of their own. */
const SINGLE =
  '🙃 倒立 upside 😉 眨眼 wink 😌 安心 anran 🥰 喜爱 aiy 😗 亲吻 qinwen 😋 美味 meiwei 😛 吐舌2 tushe2 😝 鬼脸 guilian 🤪 疯乐 feng ' +
  '🤨 质疑 yiwen 🧐 考察 kaocha 🤓 书呆 xuezhe 🥳 狂欢 kuanghuan 😏 邪笑 xiexiao 👌 OK ok \u270C\uFE0F 剪刀手 v 🙏 感谢 ganxie'

function rowsOf(text: string, width: number): string[][] {
  const words = text.split(' ')
  return Array.from({ length: words.length / width }, (_, row) => words.slice(row * width, (row + 1) * width))
}

export interface EmojiFile {
  emoji: string
  label: string
  file: string
}

/** In the order of their numbers. */
export const EMOJI_FILES: EmojiFile[] = [
  ...GROUPS.flatMap(([name, entries]) =>
    rowsOf(entries, 2).map(([emoji, label], index) => ({ emoji: emoji!, label: label!, file: `${name}_${index + 1}.png` })),
  ),
  ...rowsOf(SINGLE, 3).map(([emoji, label, name]) => ({ emoji: emoji!, label: label!, file: `extra_${name}.png` })),
]

/** In the order of the picker. */
export const EMOJI_ORDER = EMOJI_FILES.map(({ emoji }) => emoji)

/** As members write them on. */
export const withoutTokens = (text: string): string =>
  text.replace(/\[:pembrik_(\d{1,2}):\]/g, (token, index) => EMOJI_ORDER[Number(index)] ?? token)

/** What is hidden in the cities of the walks. Each thing lies at a place, and has a code on the spot. */

export interface SampleTreasure {
  id: number
  city: string
  title: string
  subtitle: string
  points: {
    id: number
    place: number
    /** How it is found: by the code alone, by standing there alone, or both. */
    way: 'scan' | 'geo' | 'both'
    /**
     * Points that are found by standing there have one too, so a code alone does not tell that
     * scanning is a way to find the thing; `way` decides that.
     */
    code: string
    title: string
    clue: string
  }[]
}

/**
 * Title and clue are both strings, and map() tells them apart by their order alone.
 */
type Point = [place: number, way: 'scan' | 'geo' | 'both', code: string, title: string, clue: string]
/**
 * Numbers the points from the id of the map and their place in the list: the third point of map 2
 * gets 2 * 100 + 2 + 1 = 203. This keeps ids apart as long as a map has at most 99 points. Moving
 * a point gives it another id, so new ones belong at the end. The title of a point is called
 * `name` while it is unpacked, because `title` is already that of the map.
 */
const map = (id: number, city: string, title: string, subtitle: string, points: Point[]): SampleTreasure => ({
  id,
  city,
  title,
  subtitle,
  points: points.map(([place, way, code, name, clue], index) => ({ id: id * 100 + index + 1, place, way, code, title: name, clue })),
})

/**
 * Each subtitle says in words how many things there are, seven in the first map and six in the
 * other two, so it has to change along with the points.
 */
export const SAMPLE_TREASURES = [
  map(1, '杭州', '运河寻宝', '从香积寺走到拱宸桥，河边藏着七样老东西', [
    [1, 'both', 'PBK-7QH4M2XD', '桥洞下的石狮子', '它守着第三个桥洞，脚下踩的不是球。码贴在栏杆上。'],
    [2, 'both', 'PBK-K9T3WZ5A', '门口的旧豆浆锅', '三条水碰头的地方，找一口倒扣着的大铁锅。'],
    [3, 'geo', 'PBK-R2N8VYC6', '石板上的车辙', '从前的运粮车在路上压出两道印，踩上去就算找到。'],
    [101, 'both', 'PBK-D5XJ7PLE', '纱厂的上工钟', '抬头看西头那面红砖墙，钟停在六点差五分。'],
    [103, 'scan', 'PBK-M3FQ9HTU', '没画完的油纸伞', '老厂房里，师傅留了一把让人接着画。码在伞架旁边。'],
    [104, 'scan', 'PBK-W8CB2RKN', '最大的一把剪刀', '比人还高，刀口朝上。码在它的影子里。'],
    [106, 'both', 'PBK-E6ZL4GSV', '漕船的压舱石', '馆门口左手边，一块看起来坐过很多人的石头。'],
  ]),
  map(2, '广州', '西关寻宝', '骑楼底下慢慢走，找六样街坊都认识的东西', [
    [12, 'both', 'PBK-X4PT8NJQ', '会转的满洲窗', '巷子中段，红蓝两色玻璃，太阳照过来地上有花。'],
    [261, 'geo', 'PBK-B7KW3MDR', '荔枝湾的老码头', '两岸都是榕树，站到最低的那级石阶上。'],
    [263, 'scan', 'PBK-V9HY6CTF', '趟栊门的第十三根', '横着数，从下往上。码就在旁边的石框上。'],
    [264, 'both', 'PBK-G2SL5XZE', '戏台边的大鼓', '开场前它最先响。鼓面上有一处补过。'],
    [265, 'scan', 'PBK-N8QA4UWK', '敲坏的铜壶', '师傅舍不得扔，挂在门口当招牌。'],
    [267, 'both', 'PBK-T3JD7RVP', '二楼窗口的藤椅', '坐下来，正对着骑楼的那一把。'],
  ]),
  map(3, '上海', '外滩寻宝', '江边的老楼都有一个小秘密，找齐六个', [
    [8, 'geo', 'PBK-C5MZ9EXH', '江边第一盏灯', '天黑以后它最先亮。从北往南数，第一盏就是。'],
    [401, 'both', 'PBK-Q7RB2LNT', '桥上的铆钉王', '两孔钢桥，找最大的那一颗铆钉。'],
    [403, 'both', 'PBK-H4WG8KYS', '写着年份的砖', '清水红砖的老楼，墙脚有一块刻了字。'],
    [404, 'geo', 'PBK-P6VX3DJA', '两条水的交界', '一边黄一点，一边绿一点，站在看得最清楚的地方。'],
    [406, 'scan', 'PBK-L9TF5QCU', '寄往从前的信箱', '大厅里最旧的那一只，码贴在投信口下面。'],
    [407, 'both', 'PBK-Z2NE7HMR', '会报时的球', '从前给江上的船对表。抬头找塔顶。'],
  ]),
]

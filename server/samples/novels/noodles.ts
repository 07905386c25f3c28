/*
 * Holds the eight chapters of a novel as plain data, each paragraph in two languages side by side.
 * `index.ts` passes the array to `novel` under the id 103, where the chapters are counted and the
 * name and author added; `textOf` turns a single chapter into running text. The import brings in a
 * type alone and is gone after compiling. That matters, because `index.ts` imports this module in
 * turn: with a real import, a program that loaded this module first would fail when `index.ts`
 * read `noodles` before it had a value.
 */
import type { Line } from '.'

/**
 * The first pair of a chapter is its title, and `textOf` cuts it off: chapter one has nine pairs,
 * so its text is eight paragraphs joined by seven line feeds. The six seats and forty bowls come
 * back in later chapters and also stand in the description in `index.ts`, so a change to either
 * figure has to reach all of these places. The two languages agree in sense, not word for word. In
 * chapter two the girl asks 这里有人吗, but in English whether the seat is free, so the man's 没有 has to
 * become "Yes".
 */
export const noodles: Line[][] = [
  [
    ['一天只卖四十碗', 'Forty bowls a day'],
    [
      '巷口往里数，第三家，是一间只有六个座位的面馆。老板姓贺，大家叫他贺师傅。他一天只卖四十碗，卖完就关门，不管外面还排着几个人。',
      'The third door in the lane is a noodle shop with six seats. Its owner is called Master He. He sells forty bowls a day. Then he closes, however many people are still waiting.',
    ],
    ['“为什么不多煮一点？”新来的学徒小麦问。', '"Why don\'t you cook more?" asked Xiaomai, the new apprentice.'],
    ['“汤只有这么多。”', '"There is only so much broth."'],
    ['“那就多熬一锅啊。”', '"Then make another pot."'],
    [
      '贺师傅看了她一眼，把一只比她还高的汤桶推过来。“你来。”',
      'He looked at her, and pushed over a pot nearly as tall as she was. "Go on."',
    ],
    [
      '凌晨三点，小麦开始洗骨头。五点，撇第一遍沫。七点，她的眼睛已经睁不开了，汤还是浑的。',
      'At three in the morning Xiaomai began to wash bones. At five she skimmed the pot for the first time. At seven she could hardly keep her eyes open, and the broth was still cloudy.',
    ],
    ['贺师傅尝了一口，倒掉了。', 'Master He tasted it, and poured it away.'],
    [
      '“明天再来。”他说。这是小麦来面馆以后，他对她说得最温柔的一句话。',
      '"Again tomorrow," he said. It was the kindest thing he had said to her so far.',
    ],
  ],
  [
    ['不要香菜的客人', 'No coriander, please'],
    [
      '每天中午十二点一刻，都有一个穿灰西装的男人来，坐最里面那个位子，要一碗牛肉面，不要香菜。',
      'Every day at a quarter past twelve a man in a grey suit takes the seat at the very back and orders beef noodles without coriander.',
    ],
    [
      '小麦观察了一个星期，发现了一件奇怪的事：他吃面之前，总要先从口袋里拿出一小把香菜，放在对面的空桌子上。',
      'After a week Xiaomai had noticed something strange. Before he eats, he takes a small bunch of coriander from his pocket and lays it on the empty place across from him.',
    ],
    ['“师傅，他是不是……”', '"Master, is he..."'],
    ['“面要坨了。”贺师傅说。', '"The noodles are getting soft," said Master He.'],
    [
      '那天下了大雨，店里坐满了，只剩灰西装对面的位子。进来一个女孩，甩了甩伞，问：“这里有人吗？”',
      'One day it poured. All seats were taken but the one across from the grey suit. A girl came in, shook her umbrella, and asked: "Is this one free?"',
    ],
    ['男人愣了很久。', 'The man did not answer for a long time.'],
    ['“没有，”他说，“你坐吧。”', '"Yes," he said. "Sit down."'],
    [
      '女孩低头看见那把香菜，眼睛一亮。“这个你不要吗？我最喜欢香菜了。”',
      'She saw the coriander, and her face lit up. "Don\'t you want this? I love it."',
    ],
    [
      '小麦在后厨，听见那个男人笑了。贺师傅往他的碗里，多放了两片牛肉。',
      'From the kitchen Xiaomai heard him laugh. Master He put two more slices of beef into his bowl.',
    ],
  ],
  [
    ['房租', 'The rent'],
    [
      '月底，房东来了，坐下来先吃了一碗面，吃完把碗推开，说：“老贺，明年要涨一倍。”',
      'At the end of the month the landlord came. He ate a bowl of noodles first. Then he pushed it away and said: "He, next year it will be twice as much."',
    ],
    ['贺师傅擦着灶台，没有抬头。“好。”', 'Master He went on wiping the stove. "All right."'],
    [
      '房东走了以后，小麦拿计算器按了半天。四十碗，一碗二十二块，减掉骨头、面粉、煤气，再减掉房租。',
      'When he had gone, Xiaomai sat over her calculator. Forty bowls at 22 yuan, less bones, flour and gas, less the rent.',
    ],
    ['“师傅，明年我们每卖一碗，要亏三块钱。”', '"Master, next year we lose three yuan with every bowl."'],
    ['“那就少卖一点。”', '"Then we had better sell fewer."'],
    ['小麦气得把计算器拍在桌上，过了一会儿，又忍不住笑了。', 'She slammed the calculator on the table. After a while she had to laugh.'],
    [
      '晚上关了门，她看见贺师傅一个人站在招牌下面，用抹布擦那几个褪了色的字，擦得很仔细，像在给谁洗脸。',
      "That night, after closing, she saw him alone under the sign. He was wiping its faded characters, as carefully as if he were washing somebody's face.",
    ],
  ],
  [
    ['隔壁开了新店', 'A new shop next door'],
    [
      '隔壁的五金店搬走了，开了一家连锁面馆。灯很亮，座位很多，前三天买一送一。',
      'The hardware store next door moved out, and a chain opened a noodle shop. It was bright and large, and for three days there were two bowls for the price of one.',
    ],
    [
      '第一天，贺师傅卖了二十二碗。第二天，十五碗。第三天，小麦数了数，九碗。',
      'On the first day Master He sold 22 bowls. On the second, fifteen. On the third Xiaomai counted nine.',
    ],
    ['剩下的汤，他们送给了巷子里的阿婆和猫。', 'What was left of the broth went to the old ladies of the lane, and to the cats.'],
    [
      '“我去看看他们怎么做的。”小麦换了件衣服，溜进隔壁，点了一碗招牌面。',
      '"I\'ll go and see how they do it." Xiaomai changed her jacket, slipped next door and ordered the special.',
    ],
    ['回来以后，她半天没说话。', 'When she came back she was silent for a while.'],
    ['“怎么样？”', '"Well?"'],
    [
      '“好吃的，”她老老实实地说，“就是吃完了，想不起来是什么味道。”',
      '"It was good," she said honestly. "Only, once you have finished, you can\'t remember what it tasted of."',
    ],
    [
      '贺师傅点点头，往炉子里添了一块炭。“那就不怕。”',
      'Master He nodded and put another piece of charcoal on the fire. "Then there is nothing to be afraid of."',
    ],
  ],
  [
    ['一张旧菜单', 'An old menu'],
    [
      '大扫除的时候，小麦在柜子后面找到一张发黄的纸。是菜单，毛笔写的，一共十二种面。最后一行写着：阿宁拌面，不卖，只请。',
      "While cleaning, Xiaomai found a yellowed sheet of paper behind the cupboard. It was a menu, written with a brush: twelve kinds of noodles. The last line said: Ning's noodles. Not for sale, only for friends.",
    ],
    ['“阿宁是谁？”', '"Who is Ning?"'],
    [
      '贺师傅洗了很久的手。“我爱人。这家店是她开的，我以前是隔壁五金店的伙计。”',
      'Master He washed his hands for a long time. "My wife. This was her shop. I worked at the hardware store next door."',
    ],
    [
      '“她说，面馆要有一碗不要钱的面。谁今天过得不好，就给谁吃。”',
      '"She used to say that a noodle shop needs one bowl that costs nothing, for whoever has had a bad day."',
    ],
    ['“那现在怎么没有了？”', '"Why is there none now?"'],
    ['“她走了以后，我做不出那个味道。”', '"When she was gone, I couldn\'t get it right."'],
    [
      '小麦把菜单铺平，压在玻璃板下面。最后一行旁边，有一个很淡的油印子，闻一闻，好像还有一点葱香。',
      'Xiaomai smoothed the menu and laid it under the glass of the table. Beside the last line was a faint spot of oil. It still smelled a little of spring onions.',
    ],
    ['“师傅，”她说，“明天三点，我们一起试。”', '"Master," she said. "Tomorrow at three. We\'ll try it together."'],
  ],
  [
    ['葱油', 'Spring onion oil'],
    [
      '第一次，葱煳了。第二次，太甜。第三次，小麦觉得很好吃，贺师傅摇摇头。',
      'The first time the onions burned. The second time it was too sweet. The third time Xiaomai thought it was delicious, and Master He shook his head.',
    ],
    ['“少了什么？”', '"What is missing?"'],
    ['“不知道。”', '"I don\'t know."'],
    [
      '试到第十一天，灰西装和爱吃香菜的女孩一起来了，手牵着手。女孩凑到灶台边闻了闻：“好香啊，像我外婆家。外婆熬葱油，最后要把火关掉，盖上盖子，等一首歌的时间。”',
      'On the eleventh day the grey suit and the girl who loved coriander came in hand in hand. She sniffed at the stove. "That smells like my grandmother\'s kitchen. At the end she turned off the fire, put on the lid, and waited for the length of a song."',
    ],
    ['贺师傅的勺子停在半空。', "Master He's spoon stopped in the air."],
    ['“她总是唱歌，”他慢慢地说，“我以为，她只是喜欢唱歌。”', '"She always sang," he said slowly. "I thought she just liked singing."'],
    [
      '他关了火，盖上盖子。店里没有人说话。过了一会儿，贺师傅很轻、很不好意思地，哼起了一支老歌。',
      'He turned off the fire and put on the lid. Nobody said a word. After a while, very softly and rather shyly, Master He began to hum an old song.',
    ],
  ],
  [
    ['下雪天', 'Snow'],
    [
      '腊月二十三，下了十年来最大的一场雪。隔壁的连锁店中午就停了业，说是送货的车上不来。',
      'Shortly before the new year came the heaviest snow in ten years. The shop next door closed at noon: the van with its supplies could not get through.',
    ],
    ['贺师傅的汤是凌晨三点熬的，一点也没有耽误。', "Master He's broth had been on the fire since three in the morning, as always."],
    [
      '傍晚，巷子里停了电。有人敲门，是隔壁的店长，一个比小麦大不了几岁的男孩，冻得嘴唇发白。“我们的员工回不去了，”他说，“六个人，能不能……”',
      'In the evening the power failed. Somebody knocked: the manager from next door, a boy hardly older than Xiaomai, his lips white with cold. "My people can\'t get home," he said. "There are six of us. Could we..."',
    ],
    ['店里正好六个座位。', 'The shop has exactly six seats.'],
    [
      '贺师傅点上蜡烛，没有问他们要吃什么。他端出来六碗拌面，葱油亮亮的，热气把玻璃都蒙白了。',
      'Master He lit candles. He did not ask what they would like. He brought six bowls of noodles, glistening with oil, and the steam clouded all the windows.',
    ],
    ['男孩吃了一口，停下来，又吃了一口。“多少钱一碗？”', 'The boy took a mouthful, stopped, and took another. "How much is a bowl?"'],
    ['小麦指了指玻璃板下面那张菜单，最后一行。', 'Xiaomai pointed at the menu under the glass, and its last line.'],
  ],
  [
    ['第四十一碗', 'Bowl forty-one'],
    [
      '春天，房东又来了。他坐下来，照例先吃了一碗面。',
      'In spring the landlord came again. He sat down and, as always, ate a bowl of noodles first.',
    ],
    [
      '“老贺，”他放下筷子，“隔壁那个小店长来找过我，说他们想把后厨的冷库分你一半，租金他们付。还有个穿灰西装的，送来一份什么合同，帮你算了三年的账。”',
      '"He," he said, and put down his chopsticks. "That young manager from next door came to see me. They want to give you half of their cold store, and pay for it. And a man in a grey suit brought me some contract. He has worked out your books for the next three years."',
    ],
    ['他叹了口气。“你这条巷子里的人，一个比一个烦。”', 'He sighed. "The people in this lane are one worse than the other."'],
    ['“所以呢？”小麦紧张地问。', '"And?" asked Xiaomai anxiously.'],
    ['“所以不涨了。再给我来一碗。”', '"And the rent stays as it is. Give me another bowl."'],
    [
      '小麦看了一眼墙上的数字。今天的四十碗，刚刚卖完。',
      'Xiaomai looked at the tally on the wall. The forty bowls of the day had just been sold.',
    ],
    [
      '贺师傅没有说话，把灶火又点了起来。旁边那桶汤，是小麦凌晨三点熬的。他舀起一勺，对着光看了看，清得能照见人。',
      'Master He said nothing, and lit the stove once more. Beside it stood the broth that Xiaomai had made at three in the morning. He took a ladle of it and held it to the light. It was so clear that you could see your face in it.',
    ],
    ['“从今天起，”他说，“卖八十碗。”', '"From today," he said, "we sell eighty."'],
  ],
]

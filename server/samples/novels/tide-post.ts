/*
 * Supplies the text of novel 102 as nested arrays: chapters, then paragraphs, then the two
 * languages. Everything is reached by position, so `tidePost[0][0]` is the title of the first
 * chapter and `tidePost[0][1][1]` the English of its first paragraph. The arrays are built once,
 * when the module loads, and `novel` keeps a reference to them instead of a copy. A chapter pushed
 * at run time would therefore appear in `chapters` of the sample novel, while `episodes` would
 * still say eight, since it was counted at load.
 */
import type { Line } from '.'

/**
 * The annotation does real work: without it TypeScript would infer arrays of strings of no fixed
 * length, and `textOf` would refuse a chapter. With it, a paragraph that lacks its English does
 * not compile, though an empty string would pass. The chapters lean on each other, so they can't
 * be moved or cut freely. The pencilled last page of the tide table in chapter one is turned over
 * in chapter eight, letters leave from the third step in chapters three and seven, and the roof
 * lost in the storm is mended in chapter seven, which the visitor at the end mentions.
 */
export const tidePost: Line[][] = [
  [
    ['退潮时开门', 'Open at low tide'],
    [
      '望潮岛的邮局一天只开两次门，每次都在退潮以后。路从海里露出来，湿漉漉的，只有一辆自行车那么宽。',
      'The post office of the island opens twice a day, whenever the tide is out. Then a road rises from the sea, wet and no wider than a bicycle.',
    ],
    [
      '林槐来接班的那天，老邮差把一串钥匙和一本潮汐表交给她，别的什么也没说。',
      'On the day Lin Huai took over, the old postman gave her a bunch of keys and a table of the tides. He said nothing else.',
    ],
    ['“信从哪里来？”她问。', '"Where do the letters come from?" she asked.'],
    ['老邮差指了指海。', 'He pointed at the sea.'],
    [
      '她以为是玩笑。直到傍晚，水退下去，邮局门口的台阶上整整齐齐地躺着七个信封，一个也没有湿。',
      'She took it for a joke. But in the evening, when the water had gone, seven envelopes lay in a neat row on the steps. Not one of them was wet.',
    ],
    [
      '信封上没有邮票，贴邮票的地方画着一个小小的贝壳。收信人的名字写得很清楚，地址那一行，全是空的。',
      'They had no stamps. In the corner somebody had drawn a small shell. The names were written clearly. Where the address should be, there was nothing.',
    ],
    [
      '林槐翻开潮汐表。最后一页，老邮差用铅笔写了一句话：别急着送，先看它想去哪儿。',
      "Lin Huai opened the table of the tides. On its last page the old man had written in pencil: Don't hurry. See first where it wants to go.",
    ],
  ],
  [
    ['没有地址的信', 'Letters without an address'],
    [
      '她把七封信摆在柜台上，等了一夜。什么也没有发生。信就是信，不会走路。',
      'She laid the seven letters on the counter and waited all night. Nothing happened. A letter is a letter, and does not walk.',
    ],
    [
      '天快亮的时候，风从门缝里吹进来，其中一封轻轻转了半圈，像指南针一样，指着东边。',
      'Towards morning a draught came in under the door, and one of them turned halfway round, like a compass, and pointed east.',
    ],
    [
      '林槐骑上车，往东。路过灯塔，路过晒网场，信在邮包里安安静静。到了一间蓝色的小屋门口，它忽然变得很沉，车都骑不动了。',
      'Lin Huai took her bicycle and rode east, past the lighthouse, past the drying nets. The letter lay still in her bag. In front of a blue hut it suddenly grew so heavy that the wheels stopped.',
    ],
    ['开门的是一个修船的老人。', 'An old man who mended boats opened the door.'],
    ['“您是陈海生吗？”', '"Are you Chen Haisheng?"'],
    [
      '老人接过信，看了一眼字迹，就坐在了门槛上。“这是我弟弟的字，”他说，“他出海那年，才十九岁。”',
      'He took the letter, saw the writing, and sat down on the doorstep. "That is my brother\'s hand," he said. "He was nineteen when he went to sea."',
    ],
    ['信很短。他读了很久。', 'The letter was short. He read it for a long time.'],
    ['“他说什么？”林槐忍不住问。', '"What does he say?" Lin Huai could not help asking.'],
    [
      '“他说，船底第三块板子要换了。”老人抹了一把脸，笑起来，“还真是。”',
      '"That the third plank of the boat needs changing." The old man wiped his face and laughed. "And it does."',
    ],
  ],
  [
    ['第一个来寄信的人', 'The first one to send a letter'],
    [
      '消息在岛上传得很快。第三天退潮，邮局门口站了一个小女孩，手里举着一个比她的脸还大的信封。',
      'News travels fast on an island. At low tide on the third day a little girl stood at the door, holding up an envelope larger than her face.',
    ],
    ['“我要寄给我的猫。”', '"This is for my cat."'],
    ['“它叫什么？”', '"What is its name?"'],
    ['“船长。它去年冬天走的。”', '"Captain. It left last winter."'],
    [
      '林槐翻遍了规章，没有一条说不能给猫寄信。她找出那枚生了锈的邮戳，哈了一口气，端端正正地盖下去。',
      "Lin Huai read through all the rules. None of them said that one can't write to a cat. She found the rusty postmark, breathed on it, and set it down squarely.",
    ],
    ['“多久能到？”', '"How long will it take?"'],
    ['“一个潮水。”她说。其实她也不知道。', '"One tide," she said. She did not really know.'],
    [
      '水涨上来，漫过第一级台阶，漫过第二级。信放在第三级上，海水碰到它的时候，轻得像一只手。等浪退开，台阶上空了。',
      'The water rose over the first step, then over the second. The letter lay on the third. When the sea touched it, it was as gentle as a hand. The wave drew back, and the step was empty.',
    ],
    [
      '第二天早上，台阶上有一条很小的鱼，还活着。小女孩看了一眼，就跳了起来。',
      'Next morning a very small fish lay there, still alive. The girl saw it and jumped for joy.',
    ],
    ['“是船长！它以前也总是送我这个。”', '"It\'s from Captain! That is what it always brought me."'],
  ],
  [
    ['瓶子里的回音', 'An echo in a bottle'],
    [
      '不是每一封信都找得到人。柜台最下面的抽屉里，放着老邮差留下的十二封，每一封都轻得像没有写字。',
      'Not every letter finds somebody. In the lowest drawer lay twelve that the old postman had left behind, each so light that it might have been blank.',
    ],
    [
      '“收信的人把写信的人忘了，”老邮差来喝茶的时候说，“信就没有分量了。”',
      '"When somebody forgets who wrote to them," the old man said over a cup of tea, "the letter has no weight."',
    ],
    ['“那怎么办？”', '"What can be done?"'],
    ['“念出来。”', '"Read it aloud."'],
    [
      '那天夜里，林槐拿着第一封信走到海边，对着一只空瓶子念。信里讲的是一碗没有放盐的汤，和一个把汤喝完了的人。',
      'That night she took the first one to the shore and read it into an empty bottle. It was about a soup without salt, and somebody who had finished it all the same.',
    ],
    [
      '念完了，她把瓶口贴在耳朵上。里面有海的声音，海的后面，有人很轻地笑了一声。',
      'When she had done, she held the bottle to her ear. There was the sea in it, and behind the sea somebody laughed, very softly.',
    ],
    [
      '第二天，卖鱼丸的阿嫂红着眼睛来敲门：“我昨晚忽然想起我妈煮的汤了。有我的信吗？”',
      'In the morning the woman who sold fish balls knocked, her eyes red. "Last night I suddenly remembered my mother\'s soup. Is there a letter for me?"',
    ],
    ['抽屉里，最上面那一封，沉甸甸的。', 'In the drawer the topmost one had grown heavy.'],
  ],
  [
    ['台风夜', 'The night of the storm'],
    [
      '广播说，台风半夜登陆。林槐把门窗钉好，把信一封一封包进油布。还差最后一封，门被拍响了。',
      'The storm would reach land at midnight, said the radio. Lin Huai nailed up the windows and wrapped the letters in oilcloth. She had one left when somebody beat on the door.',
    ],
    [
      '是修船的陈伯，全身湿透。“灯塔灭了，”他说，“外面还有三条船。”',
      'It was Chen, the boat mender, wet to the skin. "The lighthouse is out," he said. "And there are three boats at sea."',
    ],
    [
      '他们把邮局里所有的灯都搬到了屋顶上：台灯、手电、煤油灯，还有小女孩送来的一串彩灯。风一吹，就灭掉一半。',
      'They carried every light in the post office up to the roof: lamps, torches, an oil lamp, and a string of coloured lights that the girl had brought. The wind put out half of them.',
    ],
    [
      '这时候，林槐看见台阶上有光。是信。油布不知什么时候散开了，那些画着贝壳的信封，一个一个，亮得像月亮底下的浪。',
      'Then Lin Huai saw a glow on the steps. The oilcloth had come undone, and one after another the envelopes with the shells began to shine like waves under the moon.',
    ],
    [
      '水没过了台阶，信漂起来，排成一条线，从邮局门口一直亮到海里去。',
      'The water rose over the steps, and the letters floated. They formed a line of light, from the door far out into the sea.',
    ],
    ['三条船，顺着那条线，回来了。', 'Along that line three boats came home.'],
  ],
  [
    ['邮差的脚印', "The postman's footprints"],
    [
      '台风过后，邮局少了半个屋顶，信一封也没有剩下。全岛的人都来帮忙，带着木板、钉子和热汤。',
      'After the storm half the roof was gone, and not one letter was left. The whole island came to help, with planks and nails and hot soup.',
    ],
    ['只有老邮差没有来。', 'Only the old postman did not come.'],
    [
      '林槐去找他。小屋的门开着，桌上的茶还是温的。一行脚印从门口出去，穿过沙滩，走进了退潮的海路。',
      'Lin Huai went to look for him. His door stood open, and the tea on the table was still warm. A line of footprints led across the beach and down to the road in the sea.',
    ],
    [
      '脚印很稳，一步是一步，走到海水刚刚开始的地方，就没有了。旁边放着他的帽子，帽子里有一张字条。',
      'They were steady, step after step, and ended where the water began. Beside them lay his hat, with a note in it.',
    ],
    ['“昨晚那些信，总得有人去送。我认识路。”', '"Somebody has to deliver last night\'s letters. I know the way."'],
    [
      '林槐在海边站到水漫过脚背。远处有一点铃声，叮，叮，像一辆旧自行车。',
      'She stood there until the water covered her feet. Far away something rang, like the bell of an old bicycle.',
    ],
  ],
  [
    ['写给我的信', 'A letter for me'],
    [
      '后来的一个月，台阶上什么也没有。林槐照样一天开两次门，把柜台擦得很亮。',
      'For a month there was nothing on the steps. Lin Huai opened twice a day all the same, and kept the counter shining.',
    ],
    ['“你自己怎么不写？”小女孩趴在柜台上问。', '"Why don\'t you ever write one?" asked the girl, her chin on the counter.'],
    ['“我不知道写给谁。”', '"I wouldn\'t know to whom."'],
    ['“那就写给还没认识的人。”', '"Then write to somebody you haven\'t met yet."'],
    [
      '林槐想了三个晚上，写了一封很短的信：今天风小，海是绿的。邮局的屋顶修好了，有空来坐。',
      'Lin Huai thought about it for three evenings. Then she wrote, very briefly: Little wind today, and the sea is green. The roof is mended. Come and sit with me when you have time.',
    ],
    [
      '她盖了邮戳，放在第三级台阶上。水来了，水走了。信不见了。',
      'She stamped it and put it on the third step. The water came, and went, and the letter was gone.',
    ],
    [
      '第二天退潮，台阶上躺着一个信封，画着贝壳。收信人那一行写着：林槐。',
      'At the next low tide an envelope with a shell lay there. On it was written: Lin Huai.',
    ],
    [
      '她的手有点抖。地址那一行，这次不是空的。上面写着：潮水邮局。',
      'Her hand shook a little. This time the address was not empty. It said: The tide post office.',
    ],
  ],
  [
    ['涨潮', 'High tide'],
    ['信里只有一句话：潮汐表最后一页，翻过来看。', 'There was one sentence in it: Turn over the last page of the tide table.'],
    [
      '林槐找出那本旧册子。铅笔字的背面，密密麻麻，是一百多个名字。每个名字后面都有一个日期，最早的那个，比灯塔还老。',
      'Lin Huai got out the old booklet. Behind the pencilled words stood more than a hundred names, each with a date. The earliest was older than the lighthouse.',
    ],
    ['最后一行是老邮差的名字。再下面，留着一行空白。', "The last one was the old postman's. Below it one line was left empty."],
    [
      '她没有马上写。她先去烧了一壶水，把门口的灯擦干净，给自行车的铃上了点油。',
      'She did not write at once. First she put the kettle on, cleaned the lamp at the door, and oiled the bell of her bicycle.',
    ],
    [
      '水开始涨了，路一点一点沉到海里去。岛又变成了岛。',
      'The water was rising. Little by little the road sank into the sea, and the island was an island again.',
    ],
    [
      '林槐拿起铅笔，在空白的地方写下自己的名字，和今天的日期。写完以后，她听见台阶上有很轻的一声。',
      'Lin Huai took the pencil and wrote her name on the empty line, and the date. As she finished, she heard a very soft sound from the steps.',
    ],
    ['不是信。是有人在敲门。', 'It was no letter. Somebody was knocking.'],
    [
      '“你好，”门外的人说，浑身是海水的味道，“我收到一封信，说屋顶修好了。”',
      '"Hello," said whoever stood there, smelling of the sea. "I had a letter. It said the roof was mended."',
    ],
  ],
]

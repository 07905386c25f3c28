/*
 * Provides the chapters of novel 101, the first entry of `SAMPLE_NOVELS`, with both languages of a
 * paragraph in one pair. Because the pair is the unit, `textOf` returns equally many paragraphs in
 * either language: the ten pairs of chapter one give nine in Chinese and nine in English, and the
 * same index means the same passage. This holds only while no string contains a line feed of its
 * own, since `textOf` joins with that character and the result could not be split back into the
 * same paragraphs. A paragraph added or removed here therefore moves both languages together.
 */
import type { Line } from '.'

/**
 * Details planted early are used later, so an edit has to follow them through: thirty-seven clocks
 * in chapters one, two and eight, five past seven in three, four and eight and in the description
 * in `index.ts`, and three days agreed in chapter two, of which two are left in four. 早, legible
 * in chapter two, must stay the first character of 早归 in six. English speech has straight double
 * quotes, so those strings stand in single quotes and escape their apostrophes; a string with an
 * apostrophe but no speech stands in double quotes. The Chinese has curved quotes and needs no
 * escapes.
 */
export const watchmaker: Line[][] = [
  [
    ['夜里还亮着的灯', 'The lamp that stays on'],
    [
      '小河直街到了晚上九点，灯就一盏一盏地灭。面馆先关，然后是茶铺，最后是卖伞的。只有街尾那扇窄窄的玻璃门，一直亮到十二点。',
      'By nine the lamps of the canal street go out one by one: first the noodle shop, then the tea house, last the umbrella maker. Only the narrow glass door at the far end stays bright until midnight.',
    ],
    ['门上没有招牌，只贴了一张纸：修表。', 'There is no sign on it, only a slip of paper: Watches mended.'],
    [
      '老周坐在灯下，右眼夹着放大镜，像一只总在看远方的鸟。他的手很稳，话很少。有人问修一块表要几天，他就说：“看它自己。”',
      'Old Zhou sits under the lamp with a glass in his right eye, like a bird that is always looking far away. His hands are steady and his words are few. Ask him how long a watch will take, and he says: "That is up to the watch."',
    ],
    [
      '墙上挂着三十七个钟，每一个走得都不一样。不是修不好，是客人再也没有来取。老周每天早上给它们上弦，让它们按自己的时间走。',
      'Thirty-seven clocks hang on his wall, and no two agree. They are not broken. Nobody ever came back for them. Each morning he winds them up and lets every one keep its own time.',
    ],
    ['“不对一对吗？”隔壁卖伞的阿婆问过。', '"Why don\'t you set them right?" the umbrella maker asked him once.'],
    ['“它们等的人不一样。”老周说。', '"They are waiting for different people," he said.'],
    [
      '那天夜里下了雨。十一点五十分，他正要关灯，玻璃门被轻轻推开。进来一个女孩，头发湿了一半，手心里紧紧攥着什么。',
      'It rained that night. At ten to twelve, as he reached for the switch, the glass door opened softly. A girl came in, her hair half wet, holding something tight in her hand.',
    ],
    ['“还修吗？”她问。', '"Are you still open?" she asked.'],
    ['老周把灯又拧亮了一点。', 'He turned the lamp up a little.'],
  ],
  [
    ['不肯上锁的怀表', 'The watch that would not close'],
    [
      '女孩叫小满。她摊开手，手心里是一块银壳怀表，表盖已经合不上了，用一根红绳绕了两圈。',
      'Her name was Xiaoman. In her palm lay a silver pocket watch. Its lid no longer closed, and a red thread was wound around it twice.',
    ],
    [
      '“我问过四家店，”她说，“都说机芯没坏，让我别花冤枉钱。”',
      '"I have been to four shops," she said. "They all told me nothing is wrong inside, and not to waste my money."',
    ],
    ['“那你觉得它坏了吗？”', '"And you? Do you think it is broken?"'],
    ['小满想了想。“我觉得它有心事。”', 'She thought about it. "I think something weighs on it."'],
    [
      '老周没有笑。他解开红绳，把绳子仔细叠好，放在一只小碟子里，好像那也是一个零件。',
      'He did not laugh. He undid the red thread, folded it and laid it in a small dish, as if it were a part of the watch.',
    ],
    [
      '表盖里面刻着两个字，磨得只剩一半。一个像“早”，另一个看不清了。他用拇指轻轻擦了一下，没有再擦第二下。',
      'Two characters were cut into the lid, half worn away. One looked like "early". The other could not be read. He wiped it with his thumb, once, and not a second time.',
    ],
    ['“放三天。”他说。', '"Leave it here for three days," he said.'],
    ['“要多少钱？”', '"What will it cost?"'],
    ['“三天以后，你告诉我它值多少。”', '"In three days you tell me what it is worth."'],
    [
      '小满走到门口，又回过头来。墙上三十七个钟，忽然有一个敲了起来，敲的是下午四点。',
      'At the door she looked back. One of the thirty-seven clocks began to strike. It struck four in the afternoon.',
    ],
  ],
  [
    ['停在七点零五分', 'Five past seven'],
    ['老周把那块怀表放在绒布上，没有急着打开。', 'Old Zhou laid the watch on a piece of velvet. He was in no hurry to open it.'],
    [
      '“走得挺准的，”女孩说，“就是每天晚上七点零五分，它会停一下。”',
      '"It keeps good time," the girl said. "Only, every evening at five past seven, it stops for a moment."',
    ],
    ['“停多久？”', '"For how long?"'],
    ['“大概够人喘一口气。”', '"About as long as it takes to draw a breath."'],
    [
      '老周笑了。他修了四十年表，听过客人说表慢了、快了、进水了，还没有人说过，表要喘气。',
      'He smiled. In forty years people had told him that their watches were slow, or fast, or wet. Nobody had ever said that one had to catch its breath.',
    ],
    [
      '他关掉头顶的灯，只留下桌上那一盏。雨落在小河直街的青石板上，声音细细的，像有人在翻一本很旧的书。',
      'He put out the ceiling light and left only the one on the table. Rain fell on the flagstones outside with a thin sound, as if somebody were turning the pages of a very old book.',
    ],
    ['“这表原来是谁的？”', '"Whose was it?"'],
    [
      '“我外婆的。”女孩顿了顿，“每天这个时候，她都站在门口，等外公下班。”',
      '"My grandmother\'s." She paused. "Every day at that time she stood at the door and waited for my grandfather to come home."',
    ],
    [
      '老周看了一眼墙上最近的那个钟。七点零四分。两个人都没有再说话，一起看着那根细细的秒针，一格一格地走上去。',
      'He looked at the nearest clock. Four minutes past seven. Neither of them spoke. Together they watched the thin second hand climb.',
    ],
    ['到了最高的地方，它停住了。', 'At the very top, it stopped.'],
  ],
  [
    ['齿轮里的半粒米', 'Half a grain of rice'],
    [
      '秒针又动起来的时候，老周把表壳打开了。机芯干净得像刚出厂，每一颗红宝石都亮着。',
      'When the hand moved on, he opened the case. The works were as clean as on their first day, and every ruby shone.',
    ],
    [
      '他用最细的镊子，一个齿轮一个齿轮地看过去。看到第四个，他停了手。',
      'With his finest tweezers he went from wheel to wheel. At the fourth one he stopped.',
    ],
    ['“你外公是做什么的？”', '"What did your grandfather do?"'],
    ['“食堂里煮饭的。”', '"He cooked rice in a canteen."'],
    [
      '老周把镊子举到灯下。尖上夹着一点白，小得几乎看不见。是半粒米，干了几十年，硬得像一颗小石子。',
      'He held the tweezers up to the lamp. On their tip was something white, almost too small to see: half a grain of rice, dried for decades, hard as a pebble.',
    ],
    [
      '“每转一圈，齿轮就在这里碰它一下。一天碰到最紧的那一下，正好是七点零五分。”',
      '"With every turn the wheel touches it. The tightest touch of the day comes at five past seven."',
    ],
    [
      '小满凑过来，看了很久。“拿掉它，就再也不会停了，是吗？”',
      'Xiaoman bent down and looked for a long time. "If you take it out, it will never stop again?"',
    ],
    ['“是。”', '"Never."'],
    [
      '她没有说话。窗外有人收伞，水珠落了一地。',
      'She said nothing. Outside, somebody closed an umbrella, and drops fell all over the ground.',
    ],
    ['“不急，”老周说，“还有两天。”', '"There is no hurry," he said. "You have two more days."'],
  ],
  [
    ['卖伞阿婆的话', 'What the umbrella maker knew'],
    [
      '第二天一早，卖伞的阿婆端着一碗粥过来，看见桌上的怀表，手抖了一下，粥洒出来一点。',
      'Next morning the umbrella maker came over with a bowl of porridge. When she saw the watch on the table her hand shook, and some of it spilled.',
    ],
    ['“这是阿芸的表。”', '"That is Ayun\'s watch."'],
    ['老周搬了张凳子给她。', 'Old Zhou pulled up a stool for her.'],
    [
      '“那时候她住在桥那头，天天七点在门口站着。她男人下班要走过三座桥，走到第三座，就把帽子举起来，她远远看见了，才进屋去盛饭。”',
      '"She lived across the bridge, and stood at her door every day at seven. Her husband had three bridges to cross. On the third one he lifted his hat. Only when she had seen it did she go in and fill the bowls."',
    ],
    ['“后来呢？”', '"And then?"'],
    [
      '“后来有一天，河上起了大雾，什么也看不见。他怕她着急，就从食堂一路跑回来，满身都是米汤味，一把抱住她，表就掉在饭锅边上了。”',
      '"One day there was fog on the river, so thick that you saw nothing. He was afraid that she would worry, and ran all the way. He smelled of rice from head to foot. He threw his arms around her, and the watch fell down beside the pot."',
    ],
    [
      '阿婆笑起来，眼角的皱纹像一把撑开的伞。“从那天起，这表就天天晚上停一下。阿芸不让修。她说，那是他跑到家的时候。”',
      'The old woman laughed, and the lines around her eyes opened like an umbrella. "Since that day it has stopped every evening. Ayun never let anybody mend it. She said: that is when he got home."',
    ],
  ],
  [
    ['表盖里的两个字', 'Two characters in the lid'],
    [
      '第三天，老周没有碰机芯。他把灯斜过来，让光贴着表盖照进去，那两个磨平的字就有了影子。',
      'On the third day he did not touch the works. He tilted the lamp until its light lay flat along the lid, and the worn characters threw a shadow.',
    ],
    ['早归。', 'Come home early.'],
    [
      '字刻得歪歪扭扭，不是匠人的手艺。大概是用一根针，一点一点划出来的，划的人一定很怕划错。',
      'The strokes were crooked. No craftsman had made them. Somebody had scratched them with a needle, little by little, and must have been very much afraid of making a mistake.',
    ],
    [
      '老周想起自己也有过一块表。那年他在外地学手艺，母亲写信来，每封信的最后都是这两个字。他总是回：忙完这一阵。',
      "He remembered a watch of his own. He was learning his trade in another town, and each of his mother's letters ended with these words. He always wrote back: as soon as I am less busy.",
    ],
    [
      '后来他修好了很多很多钟表，没有一个能往回走。',
      'Since then he had mended a great many clocks, and not one of them could go backwards.',
    ],
    [
      '他把表盖的合页换了新的销钉，轻轻一按，“嗒”的一声，合上了。',
      'He put a new pin into the hinge of the lid and pressed. It closed with a click.',
    ],
    ['然后他拿起镊子，看着那半粒米，等小满来。', 'Then he took his tweezers, looked at the half grain of rice, and waited for Xiaoman.'],
  ],
  [
    ['雨停之前', 'Before the rain stops'],
    [
      '小满来的时候，雨还没有停。她先看见表盖合上了，眼睛亮了一下。',
      'It was still raining when she came. She saw at once that the lid was closed, and her face lit up.',
    ],
    ['“打开看看。”老周说。', '"Open it," he said.'],
    [
      '她按下表扣，灯光正好落在那两个字上。她一个字一个字地念出来，念到第二个，声音就轻了。',
      'She pressed the catch, and the light fell on the characters. She read them out one by one, and at the second her voice grew soft.',
    ],
    [
      '老周把阿婆的话讲给她听：三座桥，一顶帽子，一场大雾，和一个满身米汤味的人。他讲得很慢，中间给三个钟上了弦。',
      'He told her what the umbrella maker had said: three bridges, a hat, a fog, and a man who smelled of rice. He told it slowly, and wound up three clocks on the way.',
    ],
    ['“所以它不是坏了。”小满说。', '"So it was never broken," said Xiaoman.'],
    ['“它比谁都准。”', '"It is more exact than any of them."'],
    ['“那半粒米……”', '"And the rice?"'],
    [
      '老周摊开手心，镊子是空的。“我这双眼睛老了，”他说，“找不到了。大概还在里面吧。”',
      'He showed her the tweezers. They were empty. "My eyes are old," he said. "I couldn\'t find it again. It must still be in there."',
    ],
    [
      '小满看着他，忽然笑了，又忽然低下头，用袖子擦了擦脸。',
      'She looked at him and laughed. Then she bent her head and wiped her face with her sleeve.',
    ],
  ],
  [
    ['喘一口气', 'A breath'],
    [
      '那天她没有马上走。老周泡了两杯茶，两个人坐在三十七个钟下面，等七点零五分。',
      'She did not leave at once. He made two cups of tea, and they sat under the thirty-seven clocks and waited for five past seven.',
    ],
    ['“我一直想问，”小满说，“这些钟，为什么不扔掉？”', '"I have been meaning to ask," she said. "Why don\'t you throw these away?"'],
    ['“万一有人回来呢。”', '"Somebody may come back."'],
    [
      '怀表在她手心里走着，秒针一格一格地爬上去。到了最高的地方，它停住了。',
      'The watch ticked in her palm. The second hand climbed, and at the very top, it stopped.',
    ],
    [
      '很奇怪，那一下，墙上的钟好像也都安静了。雨声远了，茶的热气直直地升上去。他们都轻轻吸了一口气。',
      'It was strange: for that one moment all the clocks seemed to be quiet. The rain was far away, and the steam of the tea rose straight up. Both of them drew a breath.',
    ],
    ['然后，嗒。时间又往前走了。', 'Then: tick. Time went on.'],
    ['“该付你多少钱？”小满站起来。', '"What do I owe you?" Xiaoman stood up.'],
    ['“你说它值多少？”', '"What do you think it is worth?"'],
    [
      '她想了想，从包里拿出手机，拨了一个号码。“妈，”她说，“我今天早点回家。”',
      'She thought, took out her phone and dialled. "Mum," she said, "I\'ll be home early tonight."',
    ],
    [
      '老周点点头，把灯拧暗了一点。这一晚，街尾那盏灯七点半就灭了。他也有一个电话要打。',
      'Old Zhou nodded and turned the lamp down. That evening the light at the end of the street went out at half past seven. He had a call to make, too.',
    ],
  ],
]

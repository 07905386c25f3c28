/**
 * The questions of the quiz. Each has two lines, the second in English: the question, its answers with the right one first, and why.
 * Shops keep their names in both.
 */
const BRAND = `
小河边哪家咖啡馆自己烘豆子？|慢渡咖啡|一盏茶社|野果冰室|麦口袋|慢渡咖啡就在小河边，豆子自己烘。
Which café by the river roasts its own beans?|慢渡咖啡|一盏茶社|野果冰室|麦口袋|慢渡咖啡 stands by the river and roasts its beans itself.
慢渡咖啡的桂花自己摘，什么季节去？|秋天|春天|夏天|冬天|桂花秋天开，店里的人就去摘。
慢渡咖啡 picks its own osmanthus. In which season?|Autumn|Spring|Summer|Winter|Osmanthus blooms in autumn, and the people of the café go and pick it.
麦口袋揉好的面，为什么要放一会儿？|让它发起来|让它变凉|让它变甜|让它变硬|酵母需要时间，面团才会变大变软。
Why does the dough of 麦口袋 rest before it is baked?|So that it rises|To cool it|To sweeten it|To harden it|Yeast needs time to make it large and soft.
麦口袋为什么只卖当天烤的面包？|放久了会变硬|第二天会变重|烤箱要休息|袋子不够用|面包放一夜，就会变干变硬。
Why does 麦口袋 sell only bread of the same day?|Old bread gets hard|It gets heavier|The oven must rest|There are no bags|Bread gets dry and hard overnight.
「折角」是把书页折个角。折角书店的客人为什么这样做？|记住这一页|让书变轻|把书合紧|量书的大小|读到喜欢的地方，折个角，下次好找。
折角书店 is named after the folded corner of a page. What is it for?|To find the page again|To make the book lighter|To keep it shut|To measure it|When you come to a part you like, you fold the corner.
折角书店的分享会，大家聊什么？|一本书|一场球|一道菜|一辆车|大家坐下来，聊同一本书。
What do people talk about when they meet at 折角书店?|A book|A match|A dish|A car|They sit down and talk about one book.
除了旧书，折角书店还有什么？|地图和明信片|单车和头盔|汤圆和豆浆|毯子和肥皂|旧书、地图和明信片，都可以慢慢翻。
What does 折角书店 have besides old books?|Maps and postcards|Bikes and helmets|Soup and dumplings|Blankets and soap|Old books, maps and postcards: take your time.
小河粗陶的杯子为什么每只都不一样？|手工拉坯|机器出错|贴纸不同|客人自己刻|手拉的坯，每一只都有自己的样子。
Why is no cup of 小河粗陶 like another?|Shaped by hand|A faulty machine|Other stickers|Guests carve them|Each is shaped by hand and has a look of its own.
小河粗陶的老师傅来自龙泉。龙泉什么最有名？|青瓷|丝绸|茶砖|竹席|龙泉烧了一千多年的青瓷。
The master of 小河粗陶 comes from Longquan. What is it known for?|Celadon|Silk cloth|Brick tea|Bamboo mats|Celadon has been fired there for over a thousand years.
小河粗陶用什么来烧陶？|柴窑|电饭锅|微波炉|太阳灶|柴窑慢慢烧，火走过的地方会留下颜色。
What does 小河粗陶 fire its pots in?|A wood kiln|A rice cooker|A microwave|A solar stove|A wood kiln, slowly. Where the flame passes, colour stays.
窗台植物的盆栽会附上什么？|手写养护卡|一张电影票|一把雨伞|一包咖啡豆|手写的养护卡，会告诉你几天浇一次水。
What comes with a plant from 窗台植物?|A written care card|A film ticket|An umbrella|A bag of coffee|A handwritten card tells you how often to water it.
「给房间留一点绿」是谁说的？|窗台植物|云朵家居|木马玩具|骑乐单车|窗台植物有小盆栽，也有种子。
Who says "Leave a little green in your room"?|窗台植物|云朵家居|木马玩具|骑乐单车|窗台植物 has small pots, and seeds too.
晴雨伞铺的伞有什么特别？|特别轻|会发光|能坐四个人|只能用一次|轻到让人忘记自己带了伞。
What is special about the umbrellas of 晴雨伞铺?|They are very light|They glow|They seat four|They last a day|So light that you forget you have one with you.
「晴天雨天都带着」说的是什么？|一把伞|雨鞋|草帽|热水袋|晴雨伞铺的伞，晴天也能遮太阳。
What should you carry in sun and rain, as 晴雨伞铺 says?|An umbrella|Rubber boots|A straw hat|A hot-water bottle|On fine days it keeps the sun off.
一盏茶社泡绿茶，水为什么不能太烫？|茶会变苦|茶会结冰|茶会变甜|杯子会飘起来|水太烫，嫩叶子会烫熟，茶就苦了。
Why does 一盏茶社 let the water cool a little for green tea?|Or it gets bitter|Or it freezes|Or it gets sweet|Or the cup floats|Boiling water scalds the young leaves, and the tea turns bitter.
想喝龙井和四时花茶，去哪家？|一盏茶社|慢渡咖啡|阿婆汤圆|纸飞机文具|一盏茶社有龙井、红茶和四时花茶。
Where do you go for Longjing and flower tea?|一盏茶社|慢渡咖啡|阿婆汤圆|纸飞机文具|一盏茶社 has Longjing, black tea and flower tea for each season.
野果冰室只用当季水果，什么时候开工？|水果熟了|天黑以后|下雪的时候|客人敲门三次|水果熟了才开工，所以每个季节的单子都不同。
野果冰室 uses only fruit in season. When does it start work?|When fruit is ripe|After dark|When it snows|After three knocks|It waits for ripe fruit, so its menu changes with the season.
野果冰室用什么做冰和茶？|当季水果|水果罐头|巧克力酱|炒芝麻|当季的水果，味道最足。
What are the ices of 野果冰室 made of?|Fruit in season|Tinned fruit|Chocolate sauce|Toasted sesame|Fruit tastes best in its own season.
「写字让人安静」是哪家说的？|纸飞机文具|骑乐单车|云朵家居|野果冰室|在纸飞机文具，每支笔都可以先试写。
Who says "Writing makes you calm"?|纸飞机文具|骑乐单车|云朵家居|野果冰室|That is 纸飞机文具, the shop for notebooks and pens.
下面哪样不在纸飞机文具卖？|热汤圆|本子|钢笔|橡皮|想吃汤圆，要去找阿婆汤圆。
Which of these does 纸飞机文具 not sell?|Dumplings|Notebooks|Fountain pens|Rubbers|For dumplings, see 阿婆汤圆.
骑乐单车周末做什么？|带队骑行|放老电影|上木工课|教做面包|周末有人带队，沿着河骑一圈。
What does 骑乐单车 do at weekends?|It leads bike rides|It shows old films|It teaches woodwork|It teaches baking|Somebody leads the way along the river.
骑乐单车除了租车，还能做什么？|修车|修表|修伞|修鞋|链条掉了、胎瘪了，都可以推过来。
What does 骑乐单车 do besides renting bikes?|It mends bikes|It mends watches|It mends umbrellas|It mends shoes|Bring your bike when the chain is off or a tyre is flat.
在拾光影院看电影，手机怎么放？|调成静音|开到最响|打开手电|举起来录像|静音收好，大家都能安心看。
What do you do with your phone during a film at 拾光影院?|Mute it|Turn it up|Switch its lamp on|Record the film|Mute it and put it away, and everybody enjoys the film.
拾光影院放老电影。最早的电影没有什么？|声音|画面|观众|银幕|最早的电影是默片，旁边有人弹琴。
拾光影院 shows old films. What did the very first ones lack?|Sound|Pictures|An audience|A screen|They were silent, and somebody played the piano beside them.
在拾光影院，散场以后可以做什么？|留下来聊一聊|把椅子搬走|再睡一觉|自己放一部|灯亮了不用急着走，可以聊聊刚才的电影。
What can you do after the film at 拾光影院?|Stay for a chat|Take your chair|Go on sleeping|Show your own film|No need to hurry out: stay and talk about it.
云朵家居卖什么？|毯子和肥皂|单车和车锁|面包和果酱|积木和风筝|棉麻、毯子和好闻的肥皂，都软软的。
What does 云朵家居 sell?|Blankets and soap|Bikes and locks|Bread and jam|Blocks and kites|Cotton, linen, blankets and soap that smells good.
阿婆汤圆为什么先炒芝麻？|炒过更香|炒过会变白|炒过会变大|炒过会发芽|芝麻一炒就香，走到街口就能闻到。
Why does 阿婆汤圆 toast its sesame?|It smells better|It turns white|It grows|It sprouts|Heat brings out the aroma. You can smell it from the corner.
阿婆汤圆锅里的汤圆浮起来了，说明什么？|煮熟了|变质了|太甜了|水太少了|汤圆熟了会变大变轻，就浮到水面上。
The dumplings in the pot of 阿婆汤圆 float. What does it tell?|They are done|They are off|They are too sweet|There is too little water|Cooked dumplings swell and rise to the top.
木马玩具的玩具是用什么做的？|木头|塑料|铁皮|玻璃|木马玩具有积木，也有风筝。
What are the toys of 木马玩具 made of?|Wood|Plastic|Tin|Glass|木马玩具 makes building blocks and other toys of wood.
想学木工，去哪家？|木马玩具|慢渡咖啡|阿婆汤圆|晴雨伞铺|木马玩具的积木是木头做的，也教大家自己动手。
Where do you go to learn woodwork?|木马玩具|慢渡咖啡|阿婆汤圆|晴雨伞铺|木马玩具 makes its blocks of wood, and teaches how.
`

/**
 * Becomes the questions 201 to 230. The wrong answers must stand in the same order in both
 * languages too, because they are paired by position: "29 天" goes with "29", and "3600 秒" with
 * "3,600". A comma does no harm, as only the bar divides a line. New questions belong at the end:
 * a pair put in at the top would move every later id of this text up by one, and an id noted
 * elsewhere would then mean another question.
 */
const LIFE = `
水壶里的水垢，用什么容易去掉？|白醋|食用油|酱油|牛奶|水垢怕酸，倒点白醋煮一煮就掉了。
What takes limescale out of a kettle?|Vinegar|Cooking oil|Soy sauce|Milk|Scale gives way to acid: boil some vinegar in it.
油锅着火了，先做什么？|关火，盖锅盖|往里浇水|端出门外|用嘴吹灭|盖上锅盖，火没了空气就灭。浇水会让油溅开。
A pan of oil catches fire. What first?|Heat off, lid on|Pour in water|Carry it outside|Blow it out|Under a lid the fire has no air. Water would make the oil burst out.
在中国，火警电话是多少？|119|110|120|122|119 是火警，110 报警，120 急救。
Which number calls the fire brigade in China?|119|110|120|122|119 is for fires, 110 for the police, 120 for an ambulance.
在中国，急救电话是多少？|120|119|114|12306|拨 120，先说清楚地址，再说情况。
Which number calls an ambulance in China?|120|119|114|12306|Call 120 and say first where you are, then what happened.
手被轻微烫伤，先怎么做？|凉水冲一会儿|涂牙膏|抹酱油|把水泡挑破|用流动的凉水冲二十分钟，能带走热量。
You burnt your hand a little. What first?|Cool running water|Toothpaste|Soy sauce|Open the blister|Twenty minutes under cool running water take the heat away.
流鼻血时，头应该怎么放？|微微向前低|用力往后仰|倒立|左右摇晃|身体前倾，捏住鼻翼，血就不会流进喉咙。
Your nose bleeds. How do you hold your head?|Slightly forward|Far back|Upside down|Shaking|Lean forward and pinch your nose, so that no blood runs down the throat.
雷雨天，不要站在哪里？|大树下|屋子里|汽车里|地铁站里|雷电爱找高的东西，离大树远一点。
Where shouldn't you stand in a thunderstorm?|Under a tall tree|In a house|In a car|In the metro|Lightning looks for what is tall: keep away from trees.
微波炉里不能放什么？|金属勺子|陶瓷碗|玻璃碗|一碗米饭|金属在微波炉里会打出火花。
What must not go into a microwave?|A metal spoon|A china bowl|A glass bowl|A bowl of rice|Metal throws sparks in there.
土豆发芽变绿了，怎么办？|扔掉|多煮一会儿|蘸醋吃|冻起来|发芽的土豆有毒，煮熟了也去不掉。
A potato is green and sprouting. What now?|Throw it away|Boil it longer|Eat it with vinegar|Freeze it|It has become poisonous, and cooking doesn't help.
生鸡蛋放进水里浮了起来，说明什么？|不新鲜了|是双黄蛋|已经熟了|特别有营养|放得越久，蛋里的空气越多，就浮起来了。
A raw egg floats in water. What does it tell?|It is old|It has two yolks|It is cooked|It is very healthy|The older an egg, the more air is in it.
衣服刚沾上血，用什么水洗？|冷水|开水|热茶|糖水|热水会让血凝住，更难洗掉。
Fresh blood on a shirt: which water helps?|Cold water|Boiling water|Hot tea|Sugar water|Heat sets the stain.
手机掉进水里，捞出来先做什么？|关机，擦干|马上充电|打个电话试试|用力甩|先关机擦干，再等它里外都干透。
Your phone fell into water. What first?|Off, and wipe it dry|Charge it|Try a call|Shake it hard|Switch it off and dry it, then wait until it is dry inside too.
木砧板洗完，怎么放最好？|立起来晾干|平放在水里|包进塑料袋|放进冰箱|两面都通风，就不容易发霉。
How do you keep a wooden board after washing?|Upright, to dry|Flat in water|In a plastic bag|In the fridge|With air on both sides it doesn't get mouldy.
眼睛看屏幕累了，怎么休息？|看看远处|换个小屏幕|凑近一点|用力揉|每隔二十分钟，看看窗外最远的东西。
Your eyes are tired from the screen. What helps?|Look far away|A smaller screen|Move closer|Rub them hard|Every twenty minutes, look at the farthest thing outside.
过期的药属于哪种垃圾？|有害垃圾|厨余垃圾|可回收物|建筑垃圾|药会污染水和土，要投进有害垃圾桶。
Which bin is for medicine that has expired?|Harmful waste|Kitchen waste|Recycling|Building rubble|It would get into soil and water, so it has a bin of its own.
苹果核属于哪种垃圾？|厨余垃圾|有害垃圾|可回收物|大件垃圾|果核会腐烂，可以变成肥料。
Which bin is for an apple core?|Kitchen waste|Harmful waste|Recycling|Bulky waste|It rots, and can become compost.
二十四节气的第一个是什么？|立春|冬至|清明|大暑|立春一到，新的一轮节气就开始了。
Which of the 24 solar terms comes first?|Start of spring|Winter solstice|Qingming|Great heat|With the start of spring the round begins anew.
冬至这天，北半球有什么特别？|白天最短|白天最长|没有夜晚|最热|过了冬至，白天就一天比一天长。
What is special about the winter solstice in the north?|The shortest day|The longest day|No night|The hottest day|After it the days grow longer again.
中秋节是农历哪一天？|八月十五|七月初七|九月初九|五月初五|八月十五，月亮又圆又亮。
When is Mid-Autumn Festival in the lunar calendar?|The 15th of the 8th|The 7th of the 7th|The 9th of the 9th|The 5th of the 5th|On the 15th day of the 8th month, when the moon is full.
端午节吃什么？|粽子|月饼|汤圆|年糕|糯米包进粽叶，再煮上几个小时。
What do people eat at the Dragon Boat Festival?|Zongzi|Mooncakes|Tangyuan|New Year cake|Sticky rice in bamboo leaves, boiled for hours.
闰年的二月有几天？|29 天|28 天|30 天|31 天|差不多每四年，二月会多出一天。
How many days has February in a leap year?|29|28|30|31|About every four years it has a day more.
一小时有多少秒？|3600 秒|600 秒|1000 秒|6000 秒|60 分钟，每分钟 60 秒。
How many seconds are there in an hour?|3,600|600|1,000|6,000|60 minutes of 60 seconds each.
常压下，冰水混合物是多少度？|0℃|4℃|10℃|-18℃|冰还没化完，水温就一直停在 0℃。
How warm is water with melting ice in it?|0 °C|4 °C|10 °C|-18 °C|As long as there is ice in it, it stays at 0 °C.
指南针的针最后指着哪两个方向？|南和北|东和西|上和下|左和右|地球像一块大磁铁，针顺着它排好。
Which ways does the needle of a compass point?|North and south|East and west|Up and down|Left and right|The earth is like a large magnet, and the needle follows it.
什么时候拍照，阳光最柔和？|日出后、日落前|正午|半夜|上午十一点|太阳低的时候，光又暖又软。
When is sunlight softest for photos?|Near sunrise or sunset|At noon|At midnight|At eleven|When the sun is low, its light is warm and soft.
牛奶放冰箱哪里更不容易坏？|靠里的隔层|冰箱门上|冰箱顶上|冰箱后面|门上开开关关，温度忽高忽低。
Where in the fridge does milk keep best?|At the back inside|In the door|On top of it|Behind it|In the door it gets warm each time you open it.
怎么切洋葱，不容易流眼泪？|先放冰箱冷一会儿|先晒太阳|用钝刀|切得慢一点|洋葱凉了，刺激眼睛的气味就少了。
How do you cut onions with fewer tears?|Chill them first|Put them in the sun|Use a blunt knife|Cut slowly|A cold onion gives off less of what stings.
成年人每天七到九小时最合适的是什么？|睡眠|走路|看手机|吃饭|大多数成年人，每天睡七到九小时最精神。
Seven to nine hours a day are good for adults. Of what?|Sleep|Walking|Screen time|Eating|Most adults are at their best with that much sleep.
骑车右转前，应该先做什么？|看后方，打手势|闭上眼|突然加速|松开双手|让后面的人知道你要去哪儿。
What do you do before you turn on a bike?|Look back and signal|Close your eyes|Speed up suddenly|Let go with both hands|Those behind you should know where you are going.
做完饭，最后要检查什么？|火关了没有|窗帘颜色|碗的数量|天气预报|关火、关气，再离开厨房。
What do you check last after cooking?|That the stove is off|The curtains|How many bowls|The forecast|Turn off the flame and the gas before you leave the kitchen.
`

/**
 * Becomes the questions 301 to 330. The first line splits into six parts: the question, four
 * answers beginning with "用得最多的", and the explanation. As this is a template literal, a backtick
 * in a text would end it, a backslash would start an escape, and a dollar sign followed by an
 * opening brace would start an expression. Quotation marks such as those around "70%" need no
 * care. Some answers read the same in both languages, like "2B" and "2H", but must still be
 * written in both lines to keep the places aligned.
 */
const PRODUCT = `
配料表里，排在最前面的是什么？|用得最多的|最贵的|最甜的|最新加的|配料按用量从多到少排。
What comes first in a list of ingredients?|What there is most of|What costs most|What is sweetest|What was added last|They are listed by amount, the largest first.
网上买的普通商品，几天内能无理由退货？|七天|一天|半年|一年|收到货起七天内，东西完好就可以退。
How long can you return most online purchases in China?|Seven days|One day|Half a year|A year|Seven days from the day they arrive, as long as they are intact.
衣服标签上，水盆里有一只手，是什么意思？|要手洗|洗前先洗手|不能碰水|请人来洗|这件衣服轻轻用手洗就好。
A label shows a hand in a tub. What does it mean?|Wash by hand|Wash your hands|Keep it dry|Have it washed|Wash this piece gently by hand.
衣服标签上，三角形打了叉，是什么意思？|不能漂白|不能折叠|不能登山|不能烘干|三角形说的是漂白，打叉就是不要。
A label shows a crossed-out triangle. What does it mean?|No bleach|No folding|No hiking|No tumble drying|The triangle stands for bleach.
衣服标签的熨斗里有一个点，是什么意思？|低温熨烫|只熨一下|熨斗漏水|只熨纽扣|点越多，可以越热。
An iron with one dot on a label: what does it mean?|A cool iron|Iron once|The iron leaks|Iron the buttons|The more dots, the hotter it may be.
羊绒来自什么动物？|山羊|绵羊|骆驼|兔子|山羊在冬天长出一层细绒，春天梳下来。
Which animal gives us cashmere?|Goats|Sheep|Camels|Rabbits|Goats grow a fine down for the winter, which is combed out in spring.
真丝来自哪里？|蚕茧|蜘蛛网|棉花|竹子|一只蚕茧能抽出近一千米的丝。
Where does silk come from?|Cocoons|Spider webs|Cotton|Bamboo|One cocoon gives almost a kilometre of thread.
亚麻布是用什么织的？|植物的茎|羊毛|蚕丝|羽毛|亚麻茎里的纤维又长又结实，夏天穿很凉快。
What is linen woven from?|Stems of a plant|Wool|Silk|Feathers|Flax has long, strong fibres in its stems. Linen is cool in summer.
龙井属于哪一类茶？|绿茶|红茶|黑茶|花茶|龙井是炒出来的绿茶，叶子扁扁的。
What kind of tea is Longjing?|Green tea|Black tea|Dark tea|Flower tea|It is a green tea, fried flat in the pan.
红茶比绿茶多了哪一步？|发酵|冷冻|油炸|染色|叶子在发酵中变红，味道也变得醇厚。
What happens to black tea, but not to green tea?|Its leaves oxidise|It is frozen|It is deep-fried|It is dyed|The leaves turn dark in the air, and the taste grows round.
拿铁是浓缩咖啡加什么？|牛奶|橙汁|茶|可乐|浓缩咖啡加上热牛奶，再盖一层薄奶泡。
A latte is espresso with what?|Milk|Orange juice|Tea|Cola|With hot milk, and a little foam on top.
美式咖啡是浓缩咖啡加什么？|水|牛奶|奶油|蜂蜜|加水以后，味道清爽一些。
An americano is espresso with what?|Water|Milk|Cream|Honey|Water makes it lighter.
做面包，一般用哪种面粉？|高筋面粉|低筋面粉|玉米淀粉|糯米粉|筋度高，面包才有嚼劲。
Which flour is best for bread?|Strong flour|Cake flour|Corn starch|Sticky rice flour|More gluten makes bread chewy.
做松软的蛋糕，一般用哪种面粉？|低筋面粉|高筋面粉|荞麦面|藕粉|筋度低，蛋糕才松软。
Which flour makes a cake soft?|Cake flour|Strong flour|Buckwheat|Lotus starch|Less gluten keeps it soft.
巧克力包装上的「70%」说的是什么？|可可的含量|打七折|吃掉的比例|糖的含量|数字越大，可可越多，也越苦。
What does "70%" on a bar of chocolate tell?|How much cocoa|The discount|How much is left|How much sugar|The higher it is, the more cocoa, and the more bitter.
防晒霜上的 SPF 越高，说明什么？|越能防晒伤|越香|越防蚊子|越保暖|SPF 说的是能挡住多少让皮肤晒红的紫外线。
What does a higher SPF on sun cream mean?|Less sunburn|More scent|Fewer mosquitoes|More warmth|It tells how well the cream keeps off the rays that burn.
充电宝上的「mAh」说的是什么？|电池容量|有多重|充电线长度|保修天数|数字越大，能存的电越多。
What does "mAh" on a power bank tell?|How much it holds|Its weight|The cable's length|Days of warranty|The higher the number, the more charge it stores.
灯泡上标着 3000K，光是什么颜色？|暖黄色|蓝白色|绿色|紫色|数字小，光偏黄；数字大，光偏白偏蓝。
A bulb says 3000K. What colour is its light?|Warm yellow|Bluish white|Green|Purple|A low number is yellowish, a high one white or blue.
在中国，能效标识几级最省电？|一级|三级|五级|十级|数字越小越省电。
Which grade on China's energy label saves most?|Grade 1|Grade 3|Grade 5|Grade 10|The lower the number, the less power it takes.
插座上的「CCC」标志说明什么？|通过了强制认证|有三个插孔|产自三个地方|价格便宜|插座、充电器这类商品，有它才能在中国卖。
What does "CCC" on a Chinese socket tell?|It passed safety tests|It has three holes|It has three makers|It is cheap|Sockets and chargers need the mark to be sold in China.
陶和瓷，哪个烧的温度更高？|瓷|陶|一样高|都不用烧|瓷器要烧到一千两百度以上，所以又硬又亮。
Which is fired hotter, pottery or porcelain?|Porcelain|Pottery|Both the same|Neither is fired|Porcelain needs over 1,200 degrees. That makes it hard and bright.
铅笔上的「2B」和「2H」，哪支更软、更黑？|2B|2H|一样|看谁来写|B 越大越软越黑，H 越大越硬越浅。
Which pencil is softer and darker, 2B or 2H?|2B|2H|Both the same|It depends on you|More B is softer and darker, more H harder and paler.
一张 A4 纸对折，是多大？|A5|A3|A2|B4|每对折一次，数字加一。
You fold a sheet of A4 in half. What size is it?|A5|A3|A2|B4|Each fold adds one to the number.
冷冻的肉化开以后，最好怎么办？|尽快煮熟|再冻回去|放一星期|晒干|反复冻化，味道变差，细菌也会多起来。
Frozen meat has thawed. What is best?|Cook it soon|Freeze it again|Keep it for a week|Dry it in the sun|Freezing it again spoils the taste and lets germs grow.
不锈钢餐具上，常能看到哪个数字？|304|110|404|520|304 是做餐具常用的一种不锈钢。
Which number is often found on steel cutlery?|304|110|404|520|304 is a kind of stainless steel that is often used for food.
羽绒服的「充绒量」说的是什么？|里面羽绒的重量|口袋的数量|衣服的长度|鸭子的年龄|充得越多，一般越暖和。
What does the "fill weight" of a down jacket tell?|How much down is in it|How many pockets|How long it is|The ducks' age|More down usually keeps you warmer.
东西坏了去保修，一般要带上什么？|购买凭证|身份证照片|旧包装绳|一封感谢信|留好订单或发票，保修时用得上。
What do you need for a repair under warranty?|Proof of purchase|A passport photo|The old string|A thank-you letter|Keep the order or the receipt.
包装上一排粗细不同的黑线叫什么？|条形码|五线谱|斑马线|书签|收银台一扫，就知道是哪件商品。
What do we call the black lines on a package?|Barcode|A stave|A zebra crossing|A bookmark|The till reads it and knows the product.
「保质期十二个月」从哪天算起？|生产那天|买回家那天|打开那天|过年那天|看清生产日期，再加上保质期。
"Best within twelve months": from which day?|The day it was made|The day you buy it|The day you open it|New Year's Day|Find the day it was made and count from there.
蓝牙耳机靠什么接收声音？|无线电波|一根细线|阳光|气味|手机把声音变成电波，耳机再把它变回来。
How does music reach Bluetooth earphones?|By radio waves|By a thin wire|By sunlight|By smell|The phone turns sound into waves, and the earphones turn it back.
`

/**
 * These names have to match the keys of TEXTS. The compiler guards one direction only: a name
 * added here without a text fails where QUIZ looks it up in TEXTS, whereas a new key in TEXTS
 * passes unnoticed, because the cast on Object.keys hides it. Its questions would then carry a
 * category that this type doesn't know.
 */
export type QuizCategory = 'brand' | 'life' | 'product'

/**
 * One question as QUIZ holds it, in Chinese alone apart from names and figures. The English isn't
 * linked by id: QUIZ_WORDS pairs it with the Chinese text itself, for the question, each answer
 * and the explanation. Whoever alters one of these strings on the way, even by a space, can no
 * longer find its English by an exact match.
 */
export interface QuizItem {
  /**
   * The hundreds tell the category and the rest the place within it, counted from 1: 103 is the
   * third question about the shops, 203 the third about daily life. It isn't written in the texts
   * but follows from their order, so moving or deleting a question renumbers those after it.
   */
  id: number
  /**
   * Copied from the key of the text the question stood in. It agrees with the hundreds of the id
   * as long as no text holds more than 100 questions.
   */
  category: QuizCategory
  /**
   * The first part of the Chinese line. It is also the first half of a pair in QUIZ_WORDS, so a
   * question reworded in its text changes in both lists together.
   */
  question: string
  /** The right one first. */
  options: string[]
  /**
   * The last part of the line, however many answers come before it. It often gives the right
   * answer away, as in question 203, where it says outright that 119 is for fires, so it belongs
   * after the answer and not beside the question.
   */
  explanation: string
}

/**
 * Cuts a text into rows and each row into its parts. The trim matters: every text begins with a
 * line break right after the backtick, and without it an empty row would come first. All rows
 * would then move down by one, and the test for even rows would pick the English lines instead of
 * the Chinese. A blank line between two questions would do the same from there on. Only the ends
 * of the whole text are trimmed, so spaces next to a bar stay in the words. There is no way to
 * escape a bar, so none may occur inside a sentence.
 */
const lines = (text: string) =>
  text
    .trim()
    .split('\n')
    .map((line) => line.split('|'))
/**
 * Split once when the module loads and read by both QUIZ and QUIZ_WORDS, which leave the rows
 * unchanged. The order of the keys counts: Object.keys returns them as they are written here, and
 * their position sets the hundreds of the ids. If life came before brand, all questions of the two
 * would change numbers. A further category therefore goes last, where it would start at 401. The
 * line must also stay below lines, which is a const and can't be called before it is set.
 */
const TEXTS = { brand: lines(BRAND), life: lines(LIFE), product: lines(PRODUCT) }

/**
 * Keeps the even rows, which are the Chinese ones, and numbers what is left. The row in map is
 * counted after the filter: the question about the dough is row 4 of its text, becomes row 2 here,
 * and gets 100 * 1 + 2 + 1 = 103. A question 101 in the first text would get 201 and clash with
 * the next category. Of the parts after the question, the last is the explanation and the others
 * are the answers. The exclamation marks check nothing when the code runs: a line without any bar
 * would give no answers and an undefined explanation.
 */
export const QUIZ: QuizItem[] = (Object.keys(TEXTS) as QuizCategory[]).flatMap((category, i) =>
  TEXTS[category]
    .filter((_, row) => row % 2 === 0)
    .map(([question, ...rest], row) => ({
      id: 100 * (i + 1) + row + 1,
      category,
      question: question!,
      options: rest.slice(0, -1),
      explanation: rest.at(-1)!,
    })),
)

/** Each line with its English one. */
export const QUIZ_WORDS: [chinese: string, english: string][] = Object.values(TEXTS).flatMap((rows) =>
  rows.flatMap((row, i) => (i % 2 ? [] : row.map((text, part): [string, string] => [text, rows[i + 1]![part]!]))),
)

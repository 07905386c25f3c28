/** What is told of each event of a life. */
import { defineTexts } from '@/utils/i18n'

// Each leaf is a pair of wordings, Chinese first and English second, so the order in a pair must
// never be swapped. The module exports nothing: its texts reach the program through this call
// alone, which runs when the module is loaded. Life events and log entries hold keys to texts, not
// the words, so a renamed key has to be renamed wherever an event names it. The blank lines part
// the entries by time of life, but an event's stage comes from its own `stage` field. Some jokes
// return: the crooked sign of `grandOpening` comes back in `secondShop` and `keysHanded`.
defineTexts({
  duckLifePage: {
    event: {
      firstSwim: {
        title: ['第一次下水', 'First swim'],
        text: ['扑腾两下就浮起来了，原来你会游', 'Two splashes and you float. You could swim all along'],
      },
      firstWord: { title: ['第一声嘎', 'First word'], text: ['全家等了好久，你开口说：嘎', 'The whole nest has waited for it: quack'] },
      mudBath: {
        title: ['泥坑打滚', 'Mud bath'],
        text: ['洗了三遍，脖子后面还有泥', 'Three baths later there is still mud behind your neck'],
      },
      fireflies: {
        title: ['芦苇荡迷路', 'Lost in the reeds'],
        text: ['跟着萤火虫走，正好走到家门口', 'You followed the fireflies, and they led you home'],
      },
      bedtimeStory: {
        title: ['睡前故事', 'Bedtime story'],
        text: ['外婆讲到一半，自己先睡着了', 'Halfway through, Grandma fell asleep first'],
      },
      sneezes: {
        title: ['着凉了', 'A cold'],
        text: ['打了一夜喷嚏，妈妈把翅膀盖在你身上', "You sneezed all night, under your mother's wing"],
      },
      pictureBook: {
        title: ['第一本图画书', 'First picture book'],
        text: ['你最喜欢画着大海的那一页', 'You like the page with the sea best'],
      },
      tinyDancer: {
        title: ['摇摇摆摆', 'Tiny dancer'],
        text: ['音乐一响你就扭，客人都看乐了', 'The music starts, you wiggle, and the guests love it'],
      },
      newYearMoney: { title: ['压岁钱', 'New year money'], text: ['这一次，真的由你自己保管', 'This time you really keep it yourself'] },
      littleBrother: {
        title: ['多了个弟弟', 'A little brother'],
        text: ['他睁开眼，第一个看见的是你', 'He opened his eyes and saw you first'],
      },
      kite: {
        title: ['放风筝', 'The kite'],
        text: ['你跑得飞快，风筝飞得比云还高', 'You ran and ran, and it flew higher than the clouds'],
      },
      shootingStar: { title: ['看见流星', 'Shooting star'], text: ['许了一个愿，谁也没告诉', 'You made a wish and told nobody'] },

      firstSchoolDay: {
        title: ['上学第一天', 'First day at school'],
        text: ['书包比你还大，你走得很神气', 'The bag is larger than you, and you walk proudly'],
      },
      bestFriend: { title: ['最好的朋友', 'Best friend'], text: ['他把最后一块饼干分了你一半', 'You got half of the last biscuit'] },
      paperRound: {
        title: ['送早报', 'Paper round'],
        text: ['天没亮就出门，认识了整条街的猫', 'Up before dawn, you now know every cat in the street'],
      },
      sportsDay: {
        title: ['校运会冠军', 'Champion of sports day'],
        text: ['冲线的时候，全班都在喊你的名字', 'The whole class called your name at the finish'],
      },
      brokenWindow: {
        title: ['踢碎玻璃', 'Broken window'],
        text: ['你敲门认了错，赔的是自己的零花钱', 'You rang, owned up and paid from your pocket money'],
      },
      libraryCard: { title: ['借书证', 'Library card'], text: ['一个夏天，你看完了整整一排', 'In one summer you read a whole shelf'] },
      scienceFair: {
        title: ['科学展', 'Science fair'],
        text: ['你的自动喂食机得了奖，还喂饱了评委', 'Your feeding machine won, and fed the judges'],
      },
      schoolPlay: { title: ['登台演出', 'School play'], text: ['你演一棵树，演得最像', 'You played a tree, and no tree was better'] },
      busking: { title: ['街头弹唱', 'Busking'], text: ['琴盒里多了硬币，还有一张字条：好听', 'Coins in the case, and a note: lovely'] },
      growthSpurt: {
        title: ['一夜长高', 'Growth spurt'],
        text: ['裤脚短了一截，力气大了一圈', 'Trousers too short, wings twice as strong'],
      },
      moulting: {
        title: ['换羽期', 'Moulting'],
        text: ['毛一撮一撮地掉，你戴了两个月帽子', 'Feathers fell out in tufts. You wore a hat for two months'],
      },
      firstCrush: { title: ['心跳加快', 'First crush'], text: ['对方说了声早，你高兴了一星期', 'A "good morning" made your whole week'] },
      badMark: {
        title: ['考砸了', 'A bad mark'],
        text: ['你把卷子折成小船，又捡回来重做了一遍', 'You folded the test into a boat, then fetched it and tried again'],
      },
      foundPurse: {
        title: ['捡到钱包', 'A lost purse'],
        text: ['还给了失主，对方硬要谢你', 'You gave it back, and its owner insisted on a reward'],
      },
      jellyStall: {
        title: ['夏天卖冰粉', 'Ice jelly stand'],
        text: ['第一天卖光，第二天多做了一桶', 'Sold out on day one. On day two you made a second bucket'],
      },
      fishingTrip: {
        title: ['和外公钓鱼', 'Fishing with Grandpa'],
        text: ['一条也没钓到，你们笑了一路', 'Not one fish, and you laughed all the way home'],
      },
      chessClub: { title: ['象棋社', 'Chess club'], text: ['输了十盘，第十一盘你赢了老师', 'Ten defeats, and then you beat the teacher'] },
      scholarship: { title: ['奖学金', 'Scholarship'], text: ['校长念到你的名字，念了两遍', 'The headmaster read your name out, twice'] },
      scarf: { title: ['一条围巾', 'A scarf'], text: ['妈妈织了一个冬天，绿色的', 'Your mother knitted all winter. It is green'] },
      wildGeese: {
        title: ['跟着大雁走', 'With the wild geese'],
        text: ['天边飞过一队大雁，你跟了上去，南方的冬天很暖', 'A flock passed, and you flew along. Winters are warm in the south'],
      },

      university: {
        title: ['考上大学', 'University'],
        text: ['录取通知书寄到，全家轮流念了一遍', 'The letter came, and everybody at home read it aloud'],
      },
      firstJob: {
        title: ['第一份工作', 'First job'],
        text: ['工牌上的照片有点傻，你还是很喜欢', 'You look silly on the badge, and like it all the same'],
      },
      ownRoom: {
        title: ['自己租了间房', 'A room of your own'],
        text: ['窗户对着池塘，早上有光', 'The window looks at the pond, and mornings are bright'],
      },
      breakfastStall: {
        title: ['摆早点摊', 'Breakfast stall'],
        text: ['凌晨四点和面，六点就排起了队', 'Dough at four in the morning, a queue at six'],
      },
      grandOpening: {
        title: ['开了自己的店', 'Your own shop'],
        text: ['招牌是自己刷的，有一点歪', 'You painted the sign yourself, a little crooked'],
      },
      paintbrush: { title: ['拿起画笔', 'The paintbrush'], text: ['画了一百只鸭子，每只都不一样', 'A hundred ducks, and no two alike'] },
      whiteCoat: {
        title: ['穿上白大褂', 'The white coat'],
        text: ['第一个病人是只青蛙，它说不疼了', 'Your first patient was a frog. It feels better now'],
      },
      setSail: { title: ['扬帆出海', 'Setting sail'], text: ['岸越来越小，天越来越大', 'The shore grew small, and the sky grew large'] },
      marathon: { title: ['跑完马拉松', 'The marathon'], text: ['最后一公里，你超过了一匹马', 'In the last kilometre you passed a horse'] },
      blackboard: {
        title: ['站上讲台', 'At the blackboard'],
        text: ['全班都听懂了，你才放下粉笔', 'You put the chalk down when everybody had understood'],
      },
      ownBoss: {
        title: ['自己当老板', 'Your own boss'],
        text: ['员工只有你一个，下班很准时', 'The only employee is you, and goes home on time'],
      },
      wedding: { title: ['结婚了', 'The wedding'], text: ['两只鸭子，一池塘的客人', 'Two ducks, and a pond full of guests'] },
      scratchTicket: {
        title: ['刮中了奖', 'A lucky ticket'],
        text: ['你又看了三遍，数字还是对的', 'You looked three more times. The numbers were still right'],
      },
      lostPhone: {
        title: ['手机掉进池塘', 'Phone in the pond'],
        text: ['鱼群里多了一首循环播放的歌', 'The fish now have a song on repeat'],
      },
      cookingClass: {
        title: ['学会做饭', 'Learning to cook'],
        text: ['第一锅糊了，第二锅邻居来敲门', 'The first pot burnt. The second brought the neighbours'],
      },
      oldSchoolFriend: {
        title: ['老同学来了', 'An old friend'],
        text: ['聊到天亮，好像昨天才放学', 'You talked till dawn, as if school had ended yesterday'],
      },
      promotion: { title: ['升职', 'Promotion'], text: ['换了张大桌子，还是爱坐窗边', 'A larger desk, still by the window'] },
      overtime: { title: ['连着加班', 'Overtime'], text: ['钱多了，黑眼圈也多了', 'More money, and darker rings under the eyes'] },
      petSnail: { title: ['养了只蜗牛', 'A pet snail'], text: ['它教会你慢一点', 'It taught you to slow down'] },
      farewell: {
        title: ['说了再见', 'A farewell'],
        text: ['哭了一场，然后把房间打扫干净了', 'You cried, and then you cleaned the whole room'],
      },
      craftMarket: { title: ['手艺市集', 'Craft market'], text: ['你做的木鸭子，一只也没剩下', 'Not one of your wooden ducks was left'] },
      awardedPaper: { title: ['论文得奖', 'Award for a paper'], text: ['题目是：池塘为什么是圆的', 'Its subject: why ponds are round'] },
      newHaircut: {
        title: ['换了发型', 'New haircut'],
        text: ['头顶那撮毛，终于朝一个方向了', 'The tuft on your head finally knows where to go'],
      },
      nightCourse: {
        title: ['上夜校', 'Night course'],
        text: ['白天上班，晚上发现自己还爱学习', 'Work by day, and at night you found you still love to learn'],
      },
      beachCleaning: {
        title: ['去海边捡垃圾', 'Beach cleaning'],
        text: ['捡了三袋，还捡到一个漂流瓶', 'Three bags full, and a message in a bottle'],
      },
      taxRefund: { title: ['退税到账', 'Tax refund'], text: ['原来表格真的要填完', 'So it does pay to finish the form'] },
      usedBicycle: { title: ['二手自行车', 'Second-hand bicycle'], text: ['铃不响，别的地方都响', 'All of it rattles, except the bell'] },
      familyEnvelope: {
        title: ['爸妈塞的红包', 'An envelope from home'],
        text: ['藏在一袋青菜底下，你到家才发现', 'You found it at home, under the vegetables'],
      },
      streetPhoto: {
        title: ['被街拍了', 'Street photo'],
        text: ['照片上了杂志封面，围巾特别抢眼', 'It made the cover, mostly for the scarf'],
      },
      backpack: {
        title: ['背包去远方', 'Off with a backpack'],
        text: ['地图用完了，路还没有', 'The map came to an end, the road did not'],
      },

      pondLease: {
        title: ['包下一片池塘', 'A pond to keep'],
        text: ['早上喂鱼，傍晚数星星', 'Fish to feed in the morning, stars to count at night'],
      },
      payRise: { title: ['涨工资', 'A pay rise'], text: ['你请全家吃了一顿好的', 'You took the whole family out for dinner'] },
      greyFeather: {
        title: ['第一根白毛', 'First grey feather'],
        text: ['本来就是白鸭子，你还是找到了它', 'You are a white duck, and found it all the same'],
      },
      hatching: {
        title: ['孵出小小鸭', 'Hatched'],
        text: ['蛋壳裂开一条缝，里面在看你', 'The shell cracked, and somebody looked out at you'],
      },
      stiffNeck: { title: ['脖子僵了', 'Stiff neck'], text: ['一整天，你只能看左边', 'All day long you could only look left'] },
      checkUp: { title: ['全面体检', 'Check-up'], text: ['医生说：少熬夜，多游泳', 'The doctor says: less night, more swimming'] },
      secondShop: {
        title: ['开了分店', 'A second shop'],
        text: ['新招牌请人刷的，你说还是歪的好看', 'A painter made the new sign. You prefer the crooked one'],
      },
      exhibition: {
        title: ['个人画展', 'Your exhibition'],
        text: ['有位客人在一幅画前站了一下午', 'One guest stood before a picture all afternoon'],
      },
      newRemedy: {
        title: ['研究出新药', 'A new remedy'],
        text: ['从此池塘里没有谁再怕冬天', 'Nobody in the pond fears the winter any more'],
      },
      nameless: {
        title: ['发现无名岛', 'An island without a name'],
        text: ['你用妈妈的名字给它取了名', 'You gave it the name of your mother'],
      },
      formerPupils: {
        title: ['学生回来看你', 'Former pupils'],
        text: ['最调皮的那个，现在也当了老师', 'The naughtiest of them is a teacher now'],
      },
      bigClient: {
        title: ['来了大客户', 'A large client'],
        text: ['对方只改了两遍，你感动得想哭', 'Only two rounds of changes. You could have wept'],
      },
      longQueue: {
        title: ['队伍排到街角', 'Round the corner'],
        text: ['小摊上了电视，老顾客还是老价钱', 'Your stall was on television. Regulars pay what they always paid'],
      },
      movedAway: {
        title: ['公司搬走了', 'The firm moved away'],
        text: ['领了补偿，抱着绿植走回家', 'You walked home with a cheque and a potted plant'],
      },
      reunion: {
        title: ['同学会', 'Class reunion'],
        text: ['大家都说你没变，你也这么说大家', 'They said you had not changed, and you said the same'],
      },
      squareDance: {
        title: ['跳广场舞', 'Dancing in the square'],
        text: ['第三天，你站到了第一排', 'On the third day you were in the front row'],
      },
      goodFund: {
        title: ['基金涨了', 'A good year for savings'],
        text: ['买完就忘了，忘得正是时候', 'You had forgotten about it, at just the right time'],
      },
      badFund: {
        title: ['基金跌了', 'A bad year for savings'],
        text: ['看了一眼就关上，晚饭照样吃', 'One look was enough. Dinner tasted as good as ever'],
      },
      leakyRoof: { title: ['屋顶漏水', 'A leaky roof'], text: ['别人用盆接，你干脆游了两圈', 'Others fetch a bucket. You swam a lap'] },
      lateOpening: {
        title: ['这把年纪开了店', 'A shop at last'],
        text: ['想了二十年，三天就开张了', 'Twenty years of dreaming, three days to open'],
      },
      easel: { title: ['重新画画', 'Painting again'], text: ['颜料干了，手还记得', 'The paint had dried, but the hand remembered'] },
      mountainTop: { title: ['爬上山顶', 'On the mountain'], text: ['从上面看，池塘像一枚硬币', 'From up there the pond is a coin'] },
      cookbook: { title: ['出了本菜谱', 'Your cookbook'], text: ['全书没有一道菜是鸭子', 'There is no duck in any of its dishes'] },
      graduation: { title: ['孩子毕业', 'Graduation'], text: ['帽子扔得很高，你接住了', 'The cap flew high, and you caught it'] },
      nightReading: {
        title: ['睡前一页书', 'A page a night'],
        text: ['攒了一年，看完了一大本', 'After a year it was a whole, thick book'],
      },
      oldSong: {
        title: ['老歌又红了', 'The old song is back'],
        text: ['年轻时写的那首，广播里天天放', 'You wrote it when you were young. Now the radio plays it daily'],
      },
      oldHouse: { title: ['老屋升值', 'The old house'], text: ['墙上还有你量身高的线', 'The marks of your height are still on the wall'] },
      sleepless: { title: ['失眠', 'Sleepless'], text: ['数羊数到一半，羊先睡了', 'You counted sheep until the sheep fell asleep'] },
      goodNeighbour: {
        title: ['好邻居', 'Good neighbours'],
        text: ['你送去一碗汤，回来一篮鸡蛋', 'You took them soup, and came back with a basket'],
      },
      justGo: {
        title: ['说走就走', 'Just go'],
        text: ['行李只有一条围巾和一张船票', 'All you packed was a scarf and a ticket for the ship'],
      },
      patent: {
        title: ['发明卖出去了', 'Your patent'],
        text: ['不会湿的毛巾，谁都没想到', 'A towel that never gets wet. Nobody had thought of it'],
      },
      vegetables: { title: ['种菜', 'Vegetables'], text: ['黄瓜长得比你还高', 'The cucumbers are taller than you'] },
      guestLecture: {
        title: ['回母校讲课', 'Guest lecture'],
        text: ['你坐过的位子，现在坐着一只小天鹅', 'A young swan sits in your old place'],
      },
      veterans: { title: ['老将出马', 'Veterans race'], text: ['跑得慢了些，掌声更久了', 'A little slower, and the applause was longer'] },
      parentsCare: {
        title: ['照顾爸妈', 'Looking after your parents'],
        text: ['现在换你把翅膀盖在他们身上', 'Now they sleep under your wing'],
      },
      bonus: { title: ['年终奖', 'A bonus'], text: ['一半存起来，一半去看海', 'Half of it saved, half of it spent at the seaside'] },

      taiChi: { title: ['打太极', 'Tai chi'], text: ['动作很慢，心里很稳', 'Slow moves, and a steady heart'] },
      morningSwim: { title: ['每天晨泳', 'Morning swim'], text: ['水有点凉，你一下就精神了', 'The water is cool, and you are wide awake'] },
      slowSoup: {
        title: ['一锅老汤', 'Slow soup'],
        text: ['炖了六个小时，喝完浑身是劲', 'Six hours on the stove, and strength in every feather'],
      },
      kindDoctor: {
        title: ['遇到好医生', 'A kind doctor'],
        text: ['听你讲完了所有故事，还开对了药', 'Heard all your stories, and found the right medicine'],
      },
      roseGarden: {
        title: ['侍弄花园', 'The rose garden'],
        text: ['弯腰、起身，弯腰、起身，花开了', 'Bend and rise, bend and rise, and there were roses'],
      },
      schoolRun: {
        title: ['接孙子放学', 'The way from school'],
        text: ['小家伙走得快，你也跟得上', 'The little one is quick, and you keep up'],
      },
      hotSpring: { title: ['泡温泉', 'Hot spring'], text: ['泡到毛都蓬起来', 'You stayed until every feather was fluffy'] },
      earlyNights: {
        title: ['早睡早起', 'Early nights'],
        text: ['比公鸡起得还早，它有点不高兴', 'You are up before the rooster, who is a little cross'],
      },
      danceHall: { title: ['舞厅常客', 'The dance hall'], text: ['一支华尔兹，转了半个世纪', 'One waltz, half a century long'] },
      herbalTea: {
        title: ['喝花草茶', 'Herbal tea'],
        text: ['苦了三天，第四天喝出了甜', 'Bitter for three days, and sweet on the fourth'],
      },
      tricycle: {
        title: ['骑上三轮车', 'The tricycle'],
        text: ['买菜的路上，你超过了公交车', 'On the way to the market you passed the bus'],
      },
      secondSpring: {
        title: ['第二春', 'A second spring'],
        text: ['有谁每天在桥上等你散步', 'Somebody waits on the bridge each day, to walk with you'],
      },
      memoir: { title: ['写了回忆录', 'Your memoir'], text: ['第一句是：我生下来就会游', 'It begins: I could swim from the start'] },
      pension: {
        title: ['养老金涨了', 'A better pension'],
        text: ['你给每个孙子买了一双雨靴', 'You bought rain boots for every grandchild'],
      },
      atticFind: {
        title: ['阁楼里的邮票', 'Stamps in the attic'],
        text: ['小时候集的，现在很值钱', 'You collected them as a child, and now they are worth a lot'],
      },
      goldenWedding: {
        title: ['金婚', 'Golden wedding'],
        text: ['还是那个池塘，客人多了三代', 'The same pond, and three more generations of guests'],
      },
      videoCall: {
        title: ['视频通话', 'Video call'],
        text: ['你只露出额头，孙子还是笑了', 'They only saw your forehead, and laughed all the same'],
      },
      slippedStep: {
        title: ['滑了一跤', 'A slip'],
        text: ['坐着歇了一会儿，路过的人都来扶', 'You sat for a while, and everybody who passed helped you up'],
      },
      emptyBench: {
        title: ['空了的长椅', 'The empty bench'],
        text: ['老朋友先走了一步，你替他晒了会儿太阳', 'An old friend has gone ahead. You sat in the sun for both'],
      },
      lateBloom: {
        title: ['大器晚成', 'Late bloom'],
        text: ['你做了一辈子的事，今年人人都在谈', 'What you did all your life, everybody talks about this year'],
      },
      parkChess: {
        title: ['公园下棋', 'Chess in the park'],
        text: ['围观的人都在出主意，你一个没听', 'All who watched gave advice, and you took none'],
      },
      givenAway: {
        title: ['捐了一笔钱', 'A gift to the school'],
        text: ['学校多了一间图书室，门牌是一只鸭子', 'It has a new library now, with a duck on the door'],
      },
      pondName: { title: ['池塘有了名字', 'The pond has a name'], text: ['地图上写着你的名字', 'On the map it has yours'] },
      keysHanded: {
        title: ['交出店门钥匙', 'Handing over the keys'],
        text: ['徒弟说，招牌永远不扶正', 'The sign stays crooked, your apprentice promised'],
      },
      portrait: { title: ['拍了张肖像', 'A portrait'], text: ['每条皱纹都在笑', 'Every wrinkle in it smiles'] },
      allDayFishing: {
        title: ['钓了一天鱼', 'A day of fishing'],
        text: ['这次钓到了，你把它放了回去', 'This time you caught one, and let it go'],
      },
      pupilsLetter: {
        title: ['学生的来信', "A pupil's letter"],
        text: ['信里说：您讲的，我都记得', 'It says: I remember all you told us'],
      },
      postcard: {
        title: ['一张明信片', 'A postcard'],
        text: ['寄了四十年才到，祝你生日快乐', 'It took forty years to arrive. Happy birthday'],
      },
      radioQuiz: {
        title: ['电台问答', 'Radio quiz'],
        text: ['最后一题问的是池塘，你笑了', 'The last question was about ponds. You smiled'],
      },
      oldRadio: { title: ['修好老收音机', 'The old radio'], text: ['沙沙响了两声，又唱起来了', 'It crackled twice, and sang again'] },
    },
  },
})

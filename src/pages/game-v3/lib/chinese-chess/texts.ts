import { defineTexts } from '@/utils/i18n'

defineTexts({
  chessPage: {
    title: ['中国象棋', 'Chinese chess'],
    share: ['来一局中国象棋残局，挑战四档 AI', 'Four Chinese chess endgames against the duck'],
    say: ['红先，让黑将无路可走', 'Red begins: trap the black king'],
    begin: ['选择难度后开始「{name}」', '{name}'],
    twoRooks: ['双车破士', 'Two rooks'],
    rookHorse: ['车马巧胜', 'Rook and horse'],
    fourPieces: ['四子攻城', 'Four storm the palace'],
    threeKinds: ['车马炮绝杀', 'Rook, horse, cannon'],
    minutes: ['{n} 分钟', '{n} min'],
    red: ['红方', 'Red'],
    black: ['黑方', 'Black'],

    king: ['帅', 'King'],
    advisor: ['仕', 'Advisor'],
    elephant: ['相', 'Elephant'],
    horse: ['马', 'Horse'],
    rook: ['车', 'Rook'],
    cannon: ['炮', 'Cannon'],
    pawn: ['兵', 'Pawn'],

    over: ['本局残局已经结束', 'This endgame is over'],
    thinking: ['AI 正在推演应对', 'Let me think'],
    pick: ['点击红方棋子，再选择合法落点', 'Tap a red piece, then a green dot'],
    ways: ['已选择*{piece}*，再选择合法落点', '*{piece}* to a green dot'],
    stuck: ['*{piece}* 现在走不了', "*{piece}* can't move now"],
    hinted: ['推荐走法已经标记', 'The best move is marked'],
    checked: ['红帅被将军，请先解将', '*Check!* Save your king'],
    checking: ['黑将正在被将军', '*Check!* Let me think'],
    unsafe: ['这样走，帅会被吃掉', 'That would lose your king'],

    mated: ['将死黑将，破局成功', 'Checkmate!'],
    starved: ['黑方无子可走，你赢了', "Black can't move"],
    lostKing: ['红帅被将死', 'Your king is caught'],
    lostMoves: ['红方已无合法着法', 'Red has no move left'],
    late: ['时间到，本局未破', "Time's up"],
    wonText: ['以 {n} 回合完成「{name}」，可继续挑战更高难度', '{name}, done in {n} moves. Ready for a harder one?'],
    wonLast: ['以 {n} 回合完成「{name}」，这是最难的一局', '{name}, done in {n} moves. That was the hardest one'],
    lostText: ['AI 守住了本轮攻势，换个走法再来', 'The duck held out this time. Try another way in'],
    lateText: ['尝试先用车炮封锁将门，再寻找连续将军的线路', 'Shut the palace first, then look for one check after another'],

    rulesText: [
      '你执红先走，让黑将无路可走就赢了。点一个红子，再点绿点。\n帅将：九宫里直走一格，两王不能照面\n仕士：九宫里斜走一格\n相象：斜走两格，不过河，中间不能有子\n马：直一格再斜一格，直的那格不能有子\n车：直走，几格都行\n炮：和车一样走，吃子要隔一个子\n兵卒：往前一格，过了河还能往旁边走\n赢了，步数越少得分越高。',
      'You play red and begin. Trap the black king, and you win. Tap a red piece, then a green dot.\n帅 将 King: one step straight in the palace. Kings may not face each other\n仕 士 Advisor: one step diagonally in the palace\n相 象 Elephant: two steps diagonally, on its bank\n马 Horse: one step straight, then one diagonally\n车 Rook: straight, any distance\n炮 Cannon: like the rook, but takes by jumping over one piece\n兵 卒 Pawn: one step ahead, past the river also sideways\nElephants and horses cannot jump. When you win, fewer moves score more.',
    ],
  },
})

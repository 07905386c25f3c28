/** Applying for something to try, and what becomes of it. */
export default {
  平台试用: 'Trial by Pembrik',
  '名额已满，下次早点来': 'All places are taken. Be early next time',
  '这个规格没有了，换一个试试': 'This option has run out. Try another one',
  你已经申请过这个试用了: "You've already applied for this",
  '这个电话或地址已经申请过这个试用，每个收货人一份':
    'Somebody with this phone number or address has already applied for this. There is one for each receiver',
  '自己店里的试用，留给客人来申请': 'Trials of your own shop are for its guests',
  这个试用已经结束: 'This trial is over',
  '申请已结束，请重新申请': 'This application has ended. Please apply again',
  这次申请已经付过款: 'This application has been paid for',
  品牌的试用不能用金蛋代替现金: "Gold eggs can't take the place of money for a brand's trial",
  这次申请现在不用审核: "This application isn't waiting for a decision",

  寄送中: 'On its way',
  试用中: 'Being tried',
  报告审核中: 'Report being checked',
  待评价: 'To review',
  已评价: 'Reviewed',

  试用申请没有通过: "Your application wasn't accepted",
  '「{name}」：{=reason}。付过的都已退回。': '{name}: {reason}. Whatever you paid has gone back to you.',
  这次名额给了别人: 'the place went to somebody else this time',
  '这次申请的人很多，名额给了第一次试用的人': 'Many applied, and places went to first-timers',
  试用申请已结束: 'Your application has ended',
  '「{name}」15 分钟没有付款，名额让给了别人。用掉的金蛋都已退回。':
    "{name} wasn't paid for within 15 minutes, and its place went to others. All eggs you used have come back.",
  试用申请通过了: 'Your application was accepted',
  '「{name}」已经寄出，试过以后写一份报告。': "{name} is on its way. Write a report once you've tried it.",
  试用报告通过了: 'Your trial report was accepted',
  '「{name}」的报告得了 {count} 枚金蛋。': 'Your report on {name} earned {count} gold eggs.',
  试用报告: 'Trial report',

  这次试用的报告已经交过了: "You've already handed in the report for this trial",
  试用品送到以后才能写报告: 'You can write the report once the parcel has arrived',
  申请通过以后才能写报告: 'You can write the report once your application is accepted',
  还没有交试用报告: 'No report has been handed in yet',
  这次试用已经评价过了: "You've already reviewed this trial",
  报告通过以后才能评价: 'You can write the review once your report is accepted',
}

/** Telling others what a trial was like. */
export default {
  取到试用品以后才能写报告: 'You can write the report once you have picked it up',
  '试用感受至少写 {count} 个字': 'Write at least {count} characters about how it was',
  已写报告: 'Report written',
  没有找到这份报告: 'This report is not here',
}

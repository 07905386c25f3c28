/** Applying for something to try, and what becomes of it. */
export default {
  平台试用: 'Trial by Pembrik',
  '名额已满，下次早点来': 'All places are taken. Be early next time',
  '这个规格没有了，换一个试试': 'This option has run out. Try another one',
}

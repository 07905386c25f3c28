/** What the codes of schools and machines say. */
export default {
  没有找到这所学校: "This school can't be found",
  '价格刚刚变了，看看新的价格再领': 'The price has just changed. Have a look before you collect',
  理工: 'Science and technology',
  综合: 'General',
  农林: 'Agriculture and forestry',
  师范: 'Teacher training',
  医药: 'Medicine',
  财经: 'Finance',
  艺术: 'Arts',
}

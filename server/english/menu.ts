/** Menus, set meals and what staff say of them. */
export default {
  主食: 'Mains',
  小食: 'Sides',

  '「{name}」没有那么多了，请重新选': "There isn't enough {name} left. Please choose again",
  套餐不存在: "This set meal doesn't exist",
  在售: 'On sale',
}

/** Route books, and the guides that members write. */
export default {
  没有找到这本路书: "This route book doesn't exist",
  引用的评价已经删除: 'The comment you quote was deleted',
  '打赏路书「{name}」': 'Tip for the route book “{name}”',
  '评价路书「{name}」': 'Comment on the route book “{name}”',
}

/** What members keep, wear and have written. */
export default {
  你还没有这件道具: "You don't have this prop yet",
  已佩戴: 'You are wearing it now',
  已取下: 'Taken off',
  已清除: 'Cleared',
  已删除: 'Deleted',
  没有找到这条评价: "This review can't be found",
  已经追加过评价了: 'You have already added to this review',
}

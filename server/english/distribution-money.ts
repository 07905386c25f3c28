/** Distributors: their application, and what friends' orders bring. */
export default {
  '你还不是分销员，先申请加入吧': "You're not a distributor yet. Apply first.",
  好友下单的佣金: "Commission from a friend's order",
}

/** Who studies where, and the own campus. */
export default {
  未认证: 'Not verified',
  已认证: 'Verified',
  已过期: 'Expired',
  先认证学生身份: 'Please verify that you are a student first',
  '你已经认证过了，到期后再来': 'You are verified already. Come back when it ends',
  '一个月内 3 次没有通过，过些天再提交吧': 'Not approved three times within a month. Please try again some days later',
  这个学号已用于其他账号: 'Another account uses this student number',
  没有这份等着审核的认证: 'No such verification is waiting',
  学生认证通过了: 'You are a verified student',
  '「{school}」的校园权益和任务，现在都能用了。': 'The benefits and tasks of {school} are open to you now.',
  学生认证没有通过: 'Your student verification was not approved',
  材料不清晰或信息不符: 'The photos are unclear, or something does not match',
  '学生证内页看不清，换一张亮一点的照片': 'The inside of the student card is hard to read. Please take a brighter photo',
  请填写真实姓名: 'Please enter your real name',
  请上传学生证或学信网报告: 'Please upload your student card or an online report',
}

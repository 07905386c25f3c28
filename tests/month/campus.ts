/** Students of a school that nobody saw them at: what follow tasks and feedback bring, and money for goods that friends buy. */
import { uploaded } from '../../server/testing'
import type { Phone } from './phone'

export async function goToCampus(phone: Phone): Promise<void> {
  const form = { univ_key: 'canal', real_name: '王小明', student_no: phone.number, images: [uploaded()] }
  if ((await phone.read('/campus/verify/status')).state === 'none') await phone.claim('/campus/verify/submit', form)
  phone.wait(2)
  const { tasks, activities } = await phone.read('/campus/channel/home?school_id=1')
  for (const { id } of tasks) await phone.claim('/campus/partner/tasks/start', { task_id: id })
  phone.wait(2)
  for (const { id } of tasks) await phone.claim('/campus/partner/tasks/claim', { task_id: id })
  for (const { id } of activities) await phone.claim('/campus/sample/claim', { placement_id: id })
  for (const { claim_id } of await phone.list('/campus/channel/claims?per_page=50'))
    await phone.claim(`/campus/partner/claims/${claim_id}/feedback`, { rating: 5, content: '很好' })
}

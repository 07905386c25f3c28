/**
 * The same server, answering as others may: it stands between the app and ours, and leaves out of each answer what pages must do without.
 *   npm run walk -- src/pages/task --without=pages     how many rows and pages a list has
 *   npm run walk -- src/pages/task --without=extras    fields that our server alone sends
 *   npm run walk -- src/pages/task --without=data      all that comes back from a call that changes something
 *   npm run walk -- src/pages/task --without=texts     null stands for texts that nothing depends on
 *   npm run walk -- src/pages/task --without=types     numbers come as texts, yes and no as "1" and "0"
 */
import { createServer, request } from 'node:http'
import type { AddressInfo } from 'node:net'

const PAGES = 'pagination meta total last_page total_pages has_more per_page page_size current_page page'.split(' ')
const EXTRAS = `
  active_days active_fans after_sale_id appeal_images appeal_reason approval_note assigned_table_name audit_time auto_granted
  balance_then based_on before_display blind_box bound_at buyer_remark can_apply can_apply_from can_cancel can_decline
  can_download can_gift can_manage can_reapply can_return can_swap can_take_again cancel_fee closed_reason comes_once
  commission_base counts_parts counts_store_review coupon_discount days_to_go discount_unit done_for_good eggs_in_tasks eggs_per_second
  eggs_per_yuan eggs_to_come farm favorited_at feedback_reward free_chances free_left full_group_of genders gift_points
  giveable_integral group_reward has_arrived has_company has_member_dishes has_menu has_ordered has_papers has_people has_refunds
  has_vip_terms hints_take_all is_blocked
  is_certification_pending is_coming is_counted is_day_full is_exchange is_final is_frozen is_gift is_gone is_guess is_in_eggs is_known
  is_moderator is_over is_pending is_receiver is_refunding is_rejected is_reminded is_returned is_sent is_settling is_spend_only
  is_submitted is_taken is_undone joined_date joined_days kept_text last_charge last_interaction_at latest_order_id latest_payment
  leaders longest_day meal_coupon member_id month_eggs month_friends most_eggs most_points most_reason most_reward must_come_back my_claim
  my_entry my_option_id needs_proof new_month newer_id next_fans next_period_start offer_kind open_bills open_hours open_order
  open_total other_order_count other_sales_amount owner_pays_eggs packet_hours paid_by_time papers pay_until paying_results
  payment_no pays_back place_hours post_step
  pays_eggs_only pending_payment period_done physical_count points_before points_missed points_text prop_look quarters rain_ok
  refused_reason remind_block_reason report_rating report_title review_note review_order_id review_reward reward_count
  reward_limit reward_unit rewards_spend_only rewards_text seconds_before seen_episodes sells_sizes sent_back settled_eggs
  settled_reward show_address skips_member_shops spent_yuan store_ids takes_eggs_back takes_group_meals takes_off_refunds
  task_description title_of to_send today_eggs today_times total_spent typed_code unlock_points verify_until viewed_at violation
  waiting_note waiting_work waits_for walked_m week_income wifi_name with_images work_due_time`
  .trim()
  .split(/\s+/)
export const LACKS = ['pages', 'extras', 'data', 'texts', 'types'] as const
export type Lack = (typeof LACKS)[number]

/** Without these nobody is logged in. */
const NEEDED = /\/(login|refresh|auth|token)/

/** What a page goes by: without it there is nothing to show. */
const LEADS = /id$|key|code|type|status|state|token|time|date|_at$|day|url|path|no$|name|title|kind|mode|phone|scene|group|level/

/** `record` holds the value, under its name or its place in a list. */
const CHANGES: Record<Lack, (name: string, value: unknown, record: object) => unknown> = {
  // A total that stands beside no list is a sum.
  pages: (name, value, record) => (PAGES.includes(name) && Object.values(record).some(Array.isArray) ? undefined : value),
  extras: (name, value) => (EXTRAS.includes(name) ? undefined : value),
  data: (_, value) => value,
  texts: (name, value, record) => (typeof value === 'string' && !Array.isArray(record) && !LEADS.test(name) ? null : value),
  types: (_, value) => (typeof value === 'number' ? String(value) : typeof value === 'boolean' ? String(Number(value)) : value),
}

function lighten(text: string, lack: Lack, isRead: boolean): string {
  const { data, ...envelope } = JSON.parse(text) as { data: unknown }
  if (lack === 'data') return isRead ? text : JSON.stringify({ ...envelope, data: null })
  const changed = JSON.stringify({ data }, function (this: object, name, value: unknown) {
    return name && name !== 'data' ? CHANGES[lack](name, value, this) : value
  })
  return JSON.stringify({ ...envelope, ...(JSON.parse(changed) as object) })
}

/** Listens beside the server at `origin`. */
export async function startOtherServer(origin: string, lack: Lack) {
  const { hostname, port } = new URL(origin)
  const server = createServer((asked, answer) => {
    const { method, url = '' } = asked
    const headers = { ...asked.headers, 'accept-encoding': 'identity' }
    const passedOn = request({ hostname, port, method, path: url, headers }, (given) => {
      const isData = url.startsWith('/api/') && String(given.headers['content-type']).includes('json') && !NEEDED.test(url)
      if (!isData) {
        answer.writeHead(given.statusCode!, given.headers)
        return void given.pipe(answer)
      }
      const parts: Buffer[] = []
      given.on('data', (part: Buffer) => parts.push(part))
      given.on('end', () => {
        const text = Buffer.concat(parts).toString()
        const body = text && given.statusCode === 200 ? lighten(text, lack, method === 'GET') : text
        delete given.headers['transfer-encoding']
        answer.writeHead(given.statusCode!, { ...given.headers, 'content-length': Buffer.byteLength(body) }).end(body)
      })
    })
    passedOn.on('error', () => answer.destroy())
    asked.pipe(passedOn)
  })
  await new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve))
  return {
    origin: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop() {
      server.closeAllConnections()
      server.close()
    },
  }
}

/** One case of the partner: its proposal, what readers say of it, and what this member may do with it. */
import { reactive, ref } from 'vue'
import { bodyOf, orMissing } from '@/api/helpers'
import type { CampusChannelQuery } from '@/api/modules/campus-channel'
import { campusCaseApi, type CampusCaseDetail, type CaseReview } from '@/api/modules/campus-cases'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePagedList } from '@/composables/usePagedList'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { openLogin, openPage } from '@/utils/navigation'
import { isAlreadyTold, reasonOr } from '@/utils/request'
import { hushFailure } from '@/utils/request/failure-words'
import { inTime } from '@/utils/within'
import { useChannelRecord } from '../channel/useChannelRecord'
import { openPdf } from './open-pdf'
import { useCasePages } from './useCasePages'

const say = textsOf('campusCase')

/** A server that tells of no case alone has all of it in the list. */
async function readCase(id: number, query: CampusChannelQuery): Promise<Partial<CampusCaseDetail>> {
  // A falsy answer leads on to the list, while an error that orMissing lets through rejects the
  // whole read and is not covered by the list.
  const found = await orMissing(campusCaseApi.getCase(id, query))
  if (found) return bodyOf(found)
  // The spread comes first, so page and per_page hold whatever the query brings. One page of 50 is
  // searched: a case that isn't on it gives {}, which useChannelRecord turns into no record
  // because it has no keys.
  const { items } = bodyOf(await campusCaseApi.getCases({ ...query, page: 1, per_page: 50 }))
  // Number() lets an id that came as the text "12" match the number 12.
  return rowsOf(items).find((one) => Number(one.id) === id) ?? {}
}

export function useCase() {
  /** Not at every server are verified students the members. */
  async function askToJoin(title = say('forMembers')): Promise<void> {
    // The mere presence of can_download decides, not its value: false still means proof by
    // verification. While no record is there it counts as absent, and the member page is offered.
    const isByProof = record.value?.can_download !== undefined
    const words = isByProof ? { note: say('joinNote'), yes: say('join') } : { yes: say('toMember') }
    if (await confirmDialog({ title, ...words, no: say('later') }))
      await openPage(isByProof ? '/pages/campus/verify' : channel.link('/pages/campus/member'))
  }
  // The arrow keeps arguments away from askToJoin, whose title would else be replaced. It also
  // puts off the use of `record` and `channel`, which are declared below and can't be read before
  // that line has run.
  const pages = useCasePages(() => askToJoin())
  // Whoever comes back as a student sees more pages than before.
  const { channel, id, record, state, enter, reload } = useChannelRecord((wantedId, query) => {
    // Not awaited, so a slow PDF doesn't hold up the record. Nothing is lost by that: pages.read
    // puts its own failures into `problem`.
    void pages.read(wantedId, query)
    return readCase(wantedId, query)
  })

  // Set in open() before anything is asked, so the reviews that load beside the record already
  // have their number. 0 stands for no valid case and keeps the reviews from loading.
  let caseId = 0
  /** Not every server tells what was said. */
  const hasReviews = ref(true)
  const reviews = usePagedList<CaseReview>(async (page) => {
    // caseId is read at the time of the call, so further pages follow the case that was opened
    // last. A missing answer hides the reviews and counts as an empty list instead of a failure.
    const answer = await orMissing(campusCaseApi.getReviews(caseId, { page, per_page: 20 }))
    hasReviews.value = !!answer
    return answer ?? []
  })

  async function open(query: Record<string, string | undefined>): Promise<void> {
    // "12" gives 12, while "abc", "-3" and a missing id all give 0.
    caseId = Math.max(0, Number(query.id) || 0)
    await Promise.all([enter(query, query.id), caseId && reviews.refresh()])
  }
  const refresh = () => Promise.all([reload(), caseId && reviews.refresh()])

  const { run: mark } = useAction(async (kind: 'like' | 'favorite') => {
    if (!getAccessToken()) return void openLogin()
    const flag = kind === 'like' ? 'liked' : 'favorited'
    const isOn = !!record.value?.[flag]
    // The server is sent the opposite of what is shown, and its answer wins. If it answers
    // nothing, the flag is turned here: liked true sends false and leaves { liked: false }.
    const marks = (await campusCaseApi.mark(caseId, kind, !isOn)) ?? { [flag]: !isOn }
    // Looked at again because the record may have changed during the request. The marks are laid
    // over the newest one, so what else was read meanwhile stays.
    if (record.value) record.value = { ...record.value, ...marks }
  })

  const form = reactive({ visible: false, rating: 5, content: '' })
  const keptForm = useKeptForm()
  /** Whoever has written before goes on from there. */
  function write(): void {
    // Who isn't told decides nothing: the server does.
    if (!(record.value?.can_review ?? true)) return void askToJoin(say('reviewForMembers'))
    const ownReview = reviews.items.value.find(({ mine }) => mine)
    // The key holds the case and the member's own review: case_review_12_ for a first one,
    // case_review_12_4 for going on with review 4. Thus a draft of one is not taken for the other.
    // The values given here are what the form starts from.
    keptForm.begin(`case_review_${caseId}_${ownReview?.id ?? ''}`, form, {
      rating: ownReview?.rating ?? 5,
      content: ownReview?.content ?? '',
    })
    form.visible = true
  }
  const { busy: isSending, run: publish } = useAction(async () => {
    // Words of blanks alone count as none and are not sent.
    const content = form.content.trim()
    if (!content) return showToast(say('needWords'))
    try {
      await campusCaseApi.review(caseId, { ...channel.params(), rating: form.rating, content })
    } catch (error) {
      // Says nothing when the request layer has already told the member. The return below leaves
      // the form open and the draft kept, so the words can be sent again.
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('reviewFailed')))
      return
    }
    // Comes after the server took the review. Forgotten any earlier, the draft would be lost with
    // a failed request.
    keptForm.forget()
    form.visible = false
    showToast(say('reviewSaved'), { done: true })
    void reviews.refresh()
  })

  const { busy: isOpening, run: openWhole } = useAction(() =>
    pages.seesAll.value || record.value?.can_download
      ? openPdf(async () => {
          // Reads the case anew for a current address of the file. A failure or a timeout ends in
          // undefined here, and the next line then falls back on the address already in the
          // record, as it does for an empty one.
          const newest = await inTime(readCase(caseId, channel.params())).catch(() => void hushFailure())
          return newest?.pdf_url || record.value?.pdf_url
        })
      : askToJoin(),
  )

  return {
    channel,
    id,
    record,
    state,
    pages,
    reviews,
    hasReviews,
    form,
    isSending,
    isOpening,
    open,
    refresh,
    reload,
    mark,
    write,
    publish,
    openWhole,
  }
}

import { defineTexts } from '@/utils/i18n'

/** What became of a scanned ticket; told on the home page and on the page for tickets. */
defineTexts({
  ticketIntakePage: {
    scanning: ['正在识别票根', 'Reading the ticket'],
    stateOkTitle: ['金蛋到账了', 'Your gold eggs are here'],
    stateOk: ['票根换来的金蛋已经放进你的账户', 'They were added to your account'],
    stateDuplicateTitle: ['这张票换过了', 'This ticket was used'],
    stateDuplicate: ['每张票只能换一次金蛋', 'Each ticket earns gold eggs once'],
    stateNotMemberStoreTitle: ['这家店还不能换', 'Not a partner store'],
    stateNotMemberStore: ['只有合作门店的票可以换金蛋', 'Only tickets of partner stores earn gold eggs'],
    stateNotInLedgerTitle: ['还没查到这张票', 'We do not know this ticket yet'],
    stateNotInLedger: ['门店登记以后再扫一次', 'Scan it again once the store has entered it'],
    stateUnknownTitle: ['认不出这张票', 'We cannot read this ticket'],
    stateUnknown: ['换个角度再扫一次，或者手动输入', 'Scan it again from another side, or type the code'],
    stateFailTitle: ['没有换成', 'That did not work'],
    stateFail: ['票还在，稍后再扫一次', 'The ticket is still good, try again later'],
  },
})

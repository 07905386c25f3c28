import { defineTexts } from '@/utils/i18n'

/** What became of a scanned ticket; told on the home page and on the page for tickets. */
defineTexts({
  ticketIntakePage: {
    scanning: ['正在识别票根', 'Reading the ticket'],
    stateOkTitle: ['广告币到账了', 'Your ad coins are here'],
    stateOk: ['票根换来的广告币已经放进你的钱包', 'They were added to your wallet'],
    stateDuplicateTitle: ['这张票换过了', 'This ticket was used'],
    stateDuplicate: ['每张票只能换一次广告币', 'Each ticket earns ad coins once'],
    stateNotMemberStoreTitle: ['这家店还不能换', 'Not a partner store'],
    stateNotMemberStore: ['只有合作门店的票可以换广告币', 'Only tickets of partner stores earn ad coins'],
    stateNotInLedgerTitle: ['还没查到这张票', 'We do not know this ticket yet'],
    stateNotInLedger: ['门店登记以后再扫一次', 'Scan it again once the store has entered it'],
    stateUnknownTitle: ['认不出这张票', 'We cannot read this ticket'],
    stateUnknown: ['换个角度再扫一次，或者手动输入', 'Scan it again from another side, or type the code'],
    stateFailTitle: ['没有换成', "That didn't work"],
    stateFail: ['票还在，稍后再扫一次', 'The ticket is still good, try again later'],
    answerLost: ['没有连上，还不知道换成没有，再交一次就知道', "No connection, so we don't know yet. Hand it in again to find out"],
  },
})

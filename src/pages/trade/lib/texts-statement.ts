import { defineTexts } from '@/utils/i18n'

defineTexts({
  paymentRecordsPage: {
    income: ['收入', 'Income'],
    expense: ['支出', 'Spending'],
    totalIncome: ['累计收入', 'Income in all'],
    totalExpense: ['累计支出', 'Spent in all'],
    currentBalance: ['当前余额', 'Balance'],
    balanceLabel: ['余额 {n}', 'Balance {n}'],
    changeTitle: ['金蛋变动', 'Gold eggs'],
    emptyText: ['这里还没有账单', 'Nothing here yet'],
    emptyNote: ['金蛋有进出，就会记在这里', 'Every gold egg earned or spent will be listed here'],
    loadMoreTip: ['上拉看更多', 'Scroll for more'],
    noMore: ['没有更多了', "You've reached the end"],
  },
})

import { defineTexts } from '@/utils/i18n'

/** What the forms of cards and contacts say alike. */
defineTexts({
  darenEntryForm: {
    save: ['保存', 'Save'],
    saving: ['保存中…', 'Saving…'],
    added: ['已添加', 'Added'],
    saved: ['已保存', 'Saved'],
    removed: ['已删除', 'Deleted'],
    notRemoved: ['没删掉，请重试', 'Not deleted, please try again'],
  },
})

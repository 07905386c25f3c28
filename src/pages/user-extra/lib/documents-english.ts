/** The legal documents for members who read English, in the form of documents.ts. The Chinese ones are what counts. */
import type { DocumentItem, DocumentKind, DocumentSection } from './documents'

const PLACEHOLDER: DocumentItem = {
  t: 'note',
  c: 'This is a sample. Before the app opens, the operator replaces it with a text that its lawyers have checked.',
}

export const englishDocuments: Record<DocumentKind, DocumentSection[]> = {
  agreement: [
    { items: [PLACEHOLDER, { t: 'p', c: 'Please read this before you use Pembrik. By logging in you agree to it.' }] },
    {
      h: '1. Your account',
      items: [
        { t: 'li', n: 1, c: 'One phone number, one account. Keep your password and codes to yourself.' },
        { t: 'li', n: 2, c: 'You can ask to delete your account at any time, under Privacy.' },
      ],
    },
    {
      h: '2. Gold eggs',
      items: [
        { t: 'li', n: 1, c: 'Gold eggs come from tasks, check-ins, games and events. They are for the exchange mall.' },
        { t: 'li', n: 2, c: 'Gold eggs are not money. Those that were not earned fairly are taken back.' },
      ],
    },
    {
      h: '3. Exchanges and orders',
      items: [
        { t: 'p', c: 'Products come from partner brands. You see eggs and money before you order, and what the order says counts.' },
        { t: 'h3', c: 'Cancelling and returning' },
        { t: 'li', c: 'An order that has not been sent can be cancelled. Eggs and money go back the way they came.' },
        { t: 'li', c: 'Something wrong with what you got? Ask for help in the order.' },
      ],
    },
    { h: '4. Community', items: [{ t: 'p', c: 'Please be kind. Nothing illegal, nothing that belongs to others, nothing that hurts.' }] },
  ],
  privacy: [
    { items: [PLACEHOLDER, { t: 'p', c: 'We only collect what our services need, and tell you what for.', b: true }] },
    {
      h: '1. What we use',
      items: [
        {
          t: 'card',
          fs: [
            { k: 'Phone number', v: 'To log in and to find your account again' },
            { k: 'Address', v: 'To send you what you exchanged' },
            { k: 'Position', v: 'Only if you allow it, to show stores and places nearby' },
            { k: 'Album and camera', v: 'Only when you choose a picture or scan a code' },
          ],
        },
      ],
    },
    {
      h: '2. What you decide',
      items: [
        { t: 'li', n: 1, c: 'Turn personal recommendations off.' },
        { t: 'li', n: 2, c: 'Export or delete your data.' },
        { t: 'li', n: 3, c: 'Take a permission back, or delete your account.' },
      ],
    },
    {
      h: '3. Keeping it safe',
      items: [
        {
          t: 'p',
          c: 'Your data is kept in mainland China, and only as long as our services need it. ID numbers and the like are masked before they are stored.',
        },
      ],
    },
  ],
}

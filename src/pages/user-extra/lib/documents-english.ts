/** The legal documents for members who read English, in the form of documents.ts. The Chinese ones are what counts. */
import { DISTRIBUTOR_LEVELS, FURTHER_PERCENT } from '@/api/codes/distribution'
import type { DocumentItem, DocumentKind, DocumentSection } from './documents'

/**
 * Each of the three documents below opens with this one object, so a change here shows in all of
 * them. It belongs in the first section, before the opening paragraph, so that readers meet the
 * notice before any terms. When a document gets its final text, its own reference to this object
 * has to go as well; editing the sections around it leaves the notice standing.
 */
const PLACEHOLDER: DocumentItem = {
  t: 'note',
  c: 'This is a sample. Before the app opens, the operator replaces it with a text that its lawyers have checked.',
}

/**
 * The `Record` type demands an entry for each `DocumentKind`, so a new kind does not compile until
 * it has an English text too. Type checks do not compare wording: a section, list item or card row
 * changed in documents.ts has to be changed here by hand. The level percentages, the friend counts
 * and the two further percentages are read from the distribution codes, while the ¥10 minimum and
 * the 30 days for photos are typed into the sentences. English level titles are picked by
 * position, so their list must match `DISTRIBUTOR_LEVELS` in order and length. A level with
 * `friends` 0 reads "From the day you are approved".
 */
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
        { t: 'li', c: 'An order that has not been sent can be cancelled. Eggs and money are refunded the way you paid.' },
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
          c: 'Your data is kept in mainland China, and only as long as our services need it. ID numbers and the like are masked before they are stored, and photos of papers are deleted 30 days after the decision.',
        },
      ],
    },
    {
      h: '4. Who we share with',
      items: [
        {
          t: 'card',
          fs: [
            { k: 'Payment services', v: 'Payments and refunds', u: 'Order number, amount, payment account' },
            { k: 'Carriers', v: 'Bringing what you exchanged', u: 'Receiver, phone number, address' },
            {
              k: 'Partner brands and stores',
              v: 'Codes, queues and bookings in the store, parcels, membership',
              u: 'Nickname, codes, bookings; receiver, phone number and address of what they send you; of their members also the phone number with its middle hidden, stored value, roughly how many gold eggs, and the last payments',
            },
            { k: 'Push message services', v: 'Bringing news of orders and events to your phone', u: 'Phone model, push token' },
          ],
        },
      ],
    },
  ],
  distribution: [
    {
      items: [
        PLACEHOLDER,
        { t: 'p', c: 'As a distributor you earn when friends pay for something. This says who earns how much, and when.' },
      ],
    },
    {
      h: '1. How much you earn',
      items: [
        {
          t: 'p',
          c: 'Commission is a part of the money paid for the goods: without coupons, gold eggs and shipping, rounded down to whole cents.',
        },
        {
          t: 'card',
          fs: [
            ...DISTRIBUTOR_LEVELS.map(({ friends, percent }, i) => ({
              k: ['Junior distributor', 'Intermediate distributor', 'Senior distributor'][i]!,
              v: `${percent}% of what friends pay whom you invited`,
              u: friends
                ? `Once ${friends} of them have bought something and kept it (samples don't count)`
                : 'From the day you are approved',
            })),
            { k: 'Those whom your friends invited', v: `${FURTHER_PERCENT[0]}% of what they pay` },
            { k: 'Those whom these invited', v: `${FURTHER_PERCENT[1]}% of what they pay` },
          ],
        },
      ],
    },
    {
      h: '2. When you get it',
      items: [
        { t: 'li', n: 1, c: 'You see the commission as soon as a friend has paid. It cannot be withdrawn yet.' },
        {
          t: 'li',
          n: 2,
          c: 'It is released once the order can no longer be returned. From ¥10 on you can withdraw it, after your real name was checked.',
        },
        { t: 'li', n: 3, c: 'If the order is called off or refunded, its commission is gone.' },
      ],
    },
    {
      h: '3. What brings nothing',
      items: [
        { t: 'li', c: 'What you buy yourself.' },
        { t: 'li', c: 'What is sold by shops that members run.' },
        { t: 'li', c: 'Orders from before you became a distributor.' },
        { t: 'li', c: 'Orders whose commission was not released yet when you closed your account, and later ones.' },
      ],
    },
  ],
}

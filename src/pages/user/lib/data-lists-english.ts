/** The two lists of data-lists.ts for members who read English. */
import { collected, shared } from './data-lists'

export const COLLECTED_DATA_LIST_ENGLISH = {
  title: 'Personal data we collect',
  intro:
    'This list follows the national standard for personal data and the rules of the ministry. It names by function what we really collect. We ask for as little as possible, and only when you use what needs it.',
  rows: [
    collected(
      'Registering and logging in',
      'Phone number, text message code, WeChat OpenID and UnionID, nickname, photo',
      'Yes (phone number or WeChat)',
      'You enter it, or allow the WeChat login',
    ),
    collected('Profile', 'Nickname, photo, gender, birthday', 'No', 'You enter it'),
    collected('Identity', 'Real name, ID number', 'Needed to withdraw', 'You enter it after agreeing to this alone'),
    collected(
      'Opening a shop, creator certification',
      'Company details, contact, photos of the ID card (deleted 30 days after the decision)',
      'Needed for these functions',
      'You enter and upload it',
    ),
    collected(
      'Student verification',
      'Name, school, department, student number, photos of the student card (deleted 30 days after the decision)',
      'Needed for student benefits',
      'You enter and upload it',
    ),
    collected(
      'Withdrawals and bank cards',
      'Card holder, ID number, card number, bank, phone number at the bank, text message code',
      'Needed to withdraw',
      'You enter it',
    ),
    collected(
      'Exchanges and orders',
      'Receiver, phone number, address, order and parcel',
      'Needed for parcels',
      'You enter it, the rest comes from the system',
    ),
    collected('Payment', 'Channel, transaction number, result', 'Yes', 'WeChat Pay tells us'),
    collected('Tasks and gold eggs', 'Tasks done, check-ins, eggs in and out, withdrawals', 'Yes', 'The system keeps it'),
    collected(
      'Clothing size',
      'Height, weight, bust, waist, hips, shape and what you like to wear',
      'No',
      'You enter it after agreeing to this alone',
    ),
    collected('Community and reviews', 'Words, pictures, videos, ratings, comments and reactions', 'No', 'You publish it'),
    collected('Scanning and uploading', 'Pictures from camera or album, what a code says', 'Needed for these functions', 'You start it'),
    collected('Stores and check-ins', 'Rough or exact position', 'No', 'After you allow it'),
    collected('Sport', 'Ways, times and distances of runs, steps counted by WeChat', 'No', 'After you allow it'),
    collected(
      'Messages',
      'Phone model, system version, OAID, Android ID, Wi-Fi connection, push token',
      'Yes (for push messages)',
      'The system and the push service collect it',
    ),
    collected(
      'Ad tasks',
      'Device identifier, rough position, installed apps, ads seen and tapped',
      'Yes (for ad tasks)',
      'The ad service collects it',
    ),
    collected('Safety and operation', 'IP address, time of visit, pages seen, crash reports, phone model', 'Yes', 'The system collects it'),
    collected('Customer service and feedback', 'Contact, the problem, order number, screenshots, the conversation', 'No', 'You tell us'),
  ],
}

export const SHARED_DATA_LIST_ENGLISH = {
  title: 'Personal data we share',
  intro: 'We share data with those below only where a function needs it, and ask them to use and protect it as agreed.',
  rows: [
    shared(
      'Payment services',
      'Order number, amount, payment account',
      'Payments and refunds',
      'Sent by our server',
      'The policy shown on the payment page',
    ),
    shared(
      'Carriers',
      'Receiver, phone number, address',
      'Bringing what you exchanged',
      'Sent by our server',
      'The policy shown with the parcel',
    ),
    shared(
      'Partner brands and stores',
      'Nickname, codes, bookings; receiver, phone number and address of what they send you; of their members also the phone number with its middle hidden, stored value, roughly how many gold eggs, and the last payments',
      'Codes, queues and bookings in the store, parcels, membership',
      "Seen in the store's own pages",
      'Pembrik privacy policy, section 4',
    ),
    shared(
      'Push message services',
      'Phone model, push token',
      'Bringing news of orders and events to your phone',
      'Collected by the service on your phone',
      'Pembrik privacy policy, section 4',
    ),
  ],
}

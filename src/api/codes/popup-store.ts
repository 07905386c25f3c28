/** When a pop-up store receives visitors, each day the same; `booked` came by phone. */
export const VISIT_SLOTS = [
  { id: 1, time: '10:00-11:00', booked: 15, full: false },
  { id: 2, time: '11:00-12:00', booked: 28, full: false },
  { id: 3, time: '14:00-15:00', booked: 30, full: true },
  { id: 4, time: '15:00-16:00', booked: 22, full: false },
  { id: 5, time: '16:00-17:00', booked: 18, full: false },
  { id: 6, time: '19:00-20:00', booked: 25, full: false },
  { id: 7, time: '20:00-21:00', booked: 12, full: false },
]

/*
 * Feeds `dial` phone texts as they are written and checks that the recorded `makePhoneCall` holds
 * the first number, in plain characters.
 */
import { expect, it } from 'vitest'
import { platform } from '@tests/platform'
import { dial } from './dial'

it.each([
  ['（020）8888-6666 转 2', '(020)8888-6666'],
  ['0898-1234567;0898-7654321', '0898-1234567'],
  ['电话：+86 571 8888', '+865718888'],
  ['020—8888–6666', '020-8888-6666'],
  [13800138000, '13800138000'],
])('dials the first number of %s', (phone, expected) => {
  dial(phone)
  expect(platform.calls('makePhoneCall')).toMatchObject([{ phoneNumber: expected }])
})

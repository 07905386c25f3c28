/** Somebody whom a creator works with, as the pages read them. */
import type { ContactRecord } from '@/api/modules/contact'
import { flagIn, textIn, type Foreign } from '@/utils/fields'

/**
 * Taken from the function's result, so a field added there belongs to the type as well.
 */
export type Contact = ReturnType<typeof contactOf>

/**
 * The id is passed on as it came: the cast converts nothing, so an id sent as text stays text.
 */
export const contactOf = (contact: Foreign<ContactRecord>) => ({
  id: contact.id as number,
  name: textIn(contact, 'name'),
  phone: textIn(contact, 'phone'),
  company: textIn(contact, 'company'),
  position: textIn(contact, 'position'),
  wechat: textIn(contact, 'wechat'),
  email: textIn(contact, 'email'),
  address: textIn(contact, 'address'),
  avatar: textIn(contact, 'avatar'),
  is_default: flagIn(contact, 'is_default'),
})

/*
 * Reads and changes a creator's contacts through `requestClient`, keeping no state here. Ids go
 * into the path through `encodePath`, never into a draft.
 */
import type { Flag, Id } from '@/api/types'
import { requestClient } from '@/utils/request'
import { encodePath } from '@/utils/server-address'

/** Somebody whom a creator works with. */
export interface ContactRecord {
  id: number
  name: string
  phone: string
  company?: string
  position?: string
  wechat?: string
  email?: string
  address?: string
  avatar?: string
  is_default?: Flag
}

/** Without a picture the stored one stays. */
export type ContactDraft = Omit<ContactRecord, 'id'>

export const contactApi = {
  getContacts: () => requestClient.get<{ list: ContactRecord[] }>('/contacts'),
  getContact: (id: Id) => requestClient.get<ContactRecord>(encodePath`/contacts/${id}`),
  addContact: (contact: ContactDraft) => requestClient.post<ContactRecord>('/contacts', contact),
  // Takes a whole draft, not just the changed fields: `name` and `phone` are required even when
  // only the address changes.
  updateContact: (id: Id, contact: ContactDraft) => requestClient.put<ContactRecord>(encodePath`/contacts/${id}`, contact),
  // Sends no body; the id in the path says which contact is meant.
  setDefaultContact: (id: Id) => requestClient.post<ContactRecord>(encodePath`/contacts/${id}/default`),
  deleteContact: (id: Id) => requestClient.delete<ContactRecord>(encodePath`/contacts/${id}`),
}

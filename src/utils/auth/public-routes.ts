/** Which pages open without a session: they say so themselves, in `definePage`. */
import { packedPages } from '@/generated/pages'
import { unpack } from '../i18n/unpack'

interface Pages {
  members: string[]
  visitors: string[]
  outliving: string[]
}
const { members, visitors, outliving } = unpack(packedPages) as Pages

export const MEMBER_ROUTES = members
export const PUBLIC_ROUTES = visitors
/** An expired session never sends the member from here to the login page. */
export const LOGIN_FREE_ROUTES = outliving

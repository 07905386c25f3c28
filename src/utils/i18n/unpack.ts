import { gunzipSync, strFromU8 } from 'fflate'
import { base64ToBytes } from '../base64'

/** Reads what the build packed: JSON, compressed and written as base64. For the web it is left plain, and this is JSON.parse. */
export const unpack = (text: string): unknown => JSON.parse(strFromU8(gunzipSync(base64ToBytes(text))))

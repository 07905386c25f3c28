import { requestClient } from '@/utils/request'

interface KnownPlace {
  name: string
  lat: number
  lng: number
}
/** What a map without street pictures can name. */
export interface MapGround {
  /** `radius` in metres. */
  quarters?: (KnownPlace & { radius: number })[]
  stations?: KnownPlace[]
  places?: KnownPlace[]
}

export const mapApi = {
  getGround: () => requestClient.request<MapGround>({ url: '/citywalk/ground', silent401: true, silentFail: true, showLoading: false }),
}

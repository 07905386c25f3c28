/** Machines in the street that hand out what was ordered. */
import type { deviceApi } from '@/api/modules/device'
import { answers, defineFamily, type Database } from '../family'

/**
 * Keeps the machines in a table and answers the locations route with the full list. The route
 * takes nothing from the call but the database, so it neither filters nor sorts by distance.
 */
export interface Device {
  id: number
  name: string
  address: string
  latitude: number
  longitude: number
}

/**
 * Rows go out as they are stored, so a column added to the table reaches the page too.
 */
export const devices = (db: Database) => db.all<Device>('SELECT * FROM device ORDER BY id')

export default defineFamily({
  tables:
    'CREATE TABLE device (id INTEGER PRIMARY KEY, name TEXT NOT NULL, address TEXT NOT NULL, latitude REAL NOT NULL, longitude REAL NOT NULL);',
  firstData: () => ({
    device: [
      { id: 1, name: '武林广场地铁站冰柜', address: '武林广场站 C 口内', latitude: 30.2735, longitude: 120.1636 },
      { id: 2, name: '小河直街游客中心冰柜', address: '小河直街 29 号门口', latitude: 30.3163, longitude: 120.1389 },
      { id: 3, name: '滨江体育馆冰柜', address: '江南大道 1378 号东门', latitude: 30.2089, longitude: 120.2103 },
    ],
  }),
  routes: {
    'GET /devices/locations': answers<typeof deviceApi.getDeviceLocations>(({ db }) => ({ locations: devices(db) })),
  },
})

/** What products are asked with, so that the server can say what is to be had nearby. Nobody is asked for their place here: it counts once it is known. */
import { knownLocationQuery, type LocationQuery } from './'

export type AvailabilityParams = Pick<LocationQuery, 'scene'> & Partial<LocationQuery>

export const availabilityParams = (scene: string): Promise<AvailabilityParams> => Promise.resolve(knownLocationQuery(scene))

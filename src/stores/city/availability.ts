/** What products are asked with, so that the server can say what is to be had nearby. Nobody is asked for their place here: it counts once it is known. */
import { cityState } from './'

export interface AvailabilityParams {
  scene: string
  latitude?: number
  longitude?: number
}

export async function availabilityParams(scene: string): Promise<AvailabilityParams> {
  const { position } = cityState
  return { scene, ...(position && { latitude: position.latitude, longitude: position.longitude }) }
}

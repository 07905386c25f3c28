/** Nobody is asked for their place at a brand: it counts once it is known. */
import { cityState } from '@/stores/city'

export const knownPlace = () => cityState.position && { lat: cityState.position.latitude, lng: cityState.position.longitude }

/** A place that the member picks, or wants to go to. */
import { copyText } from '@/utils/clipboard'
import { confirmDialog, writeDialog } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { openPermissionSettings } from './permissions'
// #ifndef H5
import { failureText } from '@/utils/platform'
import { allowLocationScope, requestLocationPermission } from './permissions'
// #endif

export interface ChosenPlace {
  name: string
  address: string
  latitude?: number
  longitude?: number
}

/** The web app has no map to pick from, so there the member writes where it is. Rejects with the platform's failure record. */
export async function choosePlace(): Promise<ChosenPlace> {
  // #ifdef H5
  const name = (await writeDialog({ title: t('place.title'), hint: t('place.hint'), yes: t('place.choose') }))?.trim()
  if (!name) throw { errMsg: 'chooseLocation:fail cancel' }
  return { name, address: '' }
  // #endif
  // #ifndef H5
  return callPlatform('chooseLocation').catch((failure: unknown) => {
    // The page says that it failed, and this leads on.
    if (/auth den|permission denied/.test(failureText(failure)))
      void allowLocationScope().then(() => offerPlaceSettings({ title: t('permissions.location') }))
    throw failure
  })
  // #endif
}

/**
 * The way there, on the phone's own map. The web app has no map, and no map finds a place without its degrees, or where they are
 * but a guess: there the member takes the address along, or in its place the words in `find` by which a map finds it. Rejects as above.
 */
export async function showPlace({
  find = '',
  isGuess = false,
  ...place
}: ChosenPlace & { latitude: number; longitude: number; scale?: number; find?: string; isGuess?: boolean }): Promise<void> {
  // #ifndef H5
  // Phones refuse degrees that come as text.
  const [latitude, longitude] = [Number(place.latitude), Number(place.longitude)]
  if ((latitude && longitude && !isGuess) || !(place.address || place.name))
    return void (await callPlatform('openLocation', { ...place, latitude, longitude }))
  // #endif
  const name = place.name
  const address = find || place.address
  const wantsCopy = await confirmDialog({
    title: name || address,
    note: address === name ? '' : address,
    yes: t('place.copyAddress'),
    no: t('common.close'),
  })
  if (wantsCopy) await copyText(address || name, t('common.copied'))
}

/**
 * Asks whoever has refused to tell where they are whether to change that, and answers whether they have been in the settings. Nobody
 * is sent there unasked, and a mini program's host opens them upon a tap alone.
 */
export async function offerPlaceSettings(words: { title: string; note?: string; yes?: string; no?: string }): Promise<boolean> {
  const wantsTo = await confirmDialog({ note: t('place.refused'), yes: t('place.settings'), no: t('common.cancel'), ...words })
  return wantsTo && (await openPermissionSettings('location')).ok
}

/** For a button that finds the member, before it looks: a browser has no settings that a page could open. */
export async function askToBeFound(): Promise<void> {
  // #ifndef H5
  if (!(await requestLocationPermission())) await offerPlaceSettings({ title: t('permissions.location') })
  // #endif
}

// #ifndef H5
/** Where a rough place won't do: for a way, or to stand at a door. */
export const offerExactPlace = () => offerPlaceSettings({ title: t('permissions.exactPlace'), note: t('permissions.exactPlaceFor') })
// #endif

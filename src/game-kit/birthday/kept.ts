/** Where the device keeps the birthday that a game was told last, until the session ends. */
export const KEPT_BIRTHDAY = 'velquor_profile_birthday'

/** The form of a resident's ID number; the server checks whether it is a real one. */
export const REALNAME_ID_PATTERN = /^[1-9]\d{5}(18|19|20)\d{2}(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])\d{3}[\dXx]$/

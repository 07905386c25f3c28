export { blankPageGuardMixin } from './blank-page'
export { installFailSafes } from './platform'

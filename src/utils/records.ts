export { hasOwn, isPlainObject, recordOf, type PlainRecord } from './fields'

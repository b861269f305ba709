export { ownValue } from '#core/collections/own-value.ts'

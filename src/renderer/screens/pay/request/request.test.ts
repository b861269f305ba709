import { expect, it } from 'vitest'
import { splitAddressForDisplay } from '#packages/pay/flow-pay-request/address-parts.ts'
import { toFileName } from './save-request-picture.ts'

it.each([
  ['USDC', 'USDC'],
  ['USD₮', 'USD₮'],
  ['../../etc/passwd', '..-..-etc-passwd'],
  ['a\\b:c\n', 'a-b-c-'],
])('the ticker %j names no folder', (ticker, name) => expect(toFileName(ticker)).toBe(name))

it.each([
  ['1234567812345678', ['1234567812345678', '', '']],
  ['12345678x12345678', ['12345678', 'x', '12345678']],
])('of %s, the ends stand out', (address, parts) =>
  expect(Object.values(splitAddressForDisplay(address))).toEqual(parts),
)

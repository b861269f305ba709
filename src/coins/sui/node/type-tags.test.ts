import { expect, test } from 'vitest'
import { padTypeTagAddresses, shortenTypeTagAddresses } from './type-tags.ts'

const long = (digits: string) => `0x${digits.padStart(64, '0')}`

test('types are compared in their short form, and looked up in their long one', () => {
  const pair = `${long('ab')}::pool::Share<${long('2')}::sui::SUI>`
  expect(shortenTypeTagAddresses(pair)).toBe('0xab::pool::Share<0x2::sui::SUI>')
  expect(shortenTypeTagAddresses(long('0'))).toBe('0x0')
  expect(padTypeTagAddresses('0xAB::pool::Share<0x2::sui::SUI>')).toBe(pair)
})

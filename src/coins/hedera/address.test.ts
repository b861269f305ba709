import { expect, test } from 'vitest'
import { readRecipient } from './address.ts'

test('an address is an account with or without its checksum, or one of the EVM', () => {
  // The network's own library has computed them.
  for (const address of [
    '0.0.123-vfmkw',
    '0.0.98-oljor',
    '0.0.1234-pikcw',
    '0.0.456858-ojdqc',
    '0.0.800-vsfou',
    '0.0.123',
  ]) {
    expect(readRecipient(address)).toEqual({ number: BigInt(address.split(/[.-]/)[2] ?? '') })
  }
  const evmAddress = `0x${'aB'.repeat(20)}`
  expect(readRecipient(evmAddress)).toEqual({ evmAddress: evmAddress.toLowerCase() })
  expect(readRecipient('0.0.132-vfmkw')).toBe('checksum')
  for (const wrong of ['', '123', '0.0.0123', '1.0.123', '0.0.123-VFMKW', `0x${'a'.repeat(39)}`]) {
    expect(readRecipient(wrong)).toBe('format')
  }
})

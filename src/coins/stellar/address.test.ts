import { Account, Keypair, MuxedAccount } from '@stellar/stellar-base'
import { expect, test } from 'vitest'
import { readAddress, toAccountAddress, writeAddress } from './address.ts'

const keys = Keypair.fromRawEd25519Seed(new Uint8Array(32).fill(5) as never)
const address = keys.publicKey()
const muxed = new MuxedAccount(new Account(address, '0'), '123456789012345678').accountId()

test('addresses are those of the library, with a number or without', () => {
  const key = new Uint8Array(keys.rawPublicKey())
  expect(writeAddress(key)).toBe(address)
  expect(readAddress(address)).toEqual({ key })
  expect(readAddress(muxed)).toEqual({ key, id: 123_456_789_012_345_678n })
  expect(toAccountAddress(muxed)).toBe(address)
})

test('a mistyped letter is noticed, and a secret key is no address', () => {
  const mistyped = address.replace(/.$/, letter => (letter === 'A' ? 'B' : 'A'))
  expect(readAddress(mistyped)).toBeUndefined()
  expect(readAddress(keys.secret())).toBeUndefined()
})

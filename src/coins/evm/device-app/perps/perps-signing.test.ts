import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { fakeAppSession } from '../../testing/fake-app-session.ts'
import { encodeCompactUintTlv, encodeDerLength, encodeOrderAction } from './encode-order.ts'
import { perpsSigningHandlers } from './perps-signing-handlers.ts'

const order = { a: 300, b: true, p: '1.5', s: '2', r: false, t: { limit: { tif: 'Gtc' } } }

test('numbers take as few bytes as they can, and so do lengths', () => {
  const write = (tag: number, value: number) => bytesToHex(encodeCompactUintTlv(tag, value))
  expect([write(0xd1, 0), write(0xd1, 300), write(200, 1)]).toEqual([
    '81d10100',
    '81d102012c',
    '81c80101',
  ])
  expect([127, 128, 256].map(length => bytesToHex(encodeDerLength(length)))).toEqual([
    '7f',
    '8180',
    '820100',
  ])
  expect(() => encodeCompactUintTlv(1, -1)).toThrow('Expected non-negative integer, got -1')
  expect(bytesToHex(encodeOrderAction(order))).toContain('81d70481e60102')
})

test('an embedded app gets a signature for each order', async () => {
  const owner = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
  const account = makeTestAccount(owner, {
    freshAddress: owner,
    freshAddressPath: "44'/60'/0'/0/0",
  })
  const sent: Apdu[] = []
  let reply = 66
  const session = fakeAppSession(apdu => {
    sent.push(apdu)
    const left = sent.filter(({ ins }) => ins === 4).length === 1 ? 1 : 0
    return apdu.ins === 4 ? new Uint8Array(reply).fill(7).fill(left, 0, 1) : new Uint8Array()
  })
  const { 'custom.perps.signActions': sign } = perpsSigningHandlers({
    accounts: [account],
    signOnDevice: (_appName, job) => job(session),
  })
  const params = {
    address: owner.toLowerCase(),
    certificate: { keyUsageNumber: 1, payload: '0x01' },
    signedMetadata: '0x0203',
    // The second one takes two APDUs.
    actions: [order, { ...order, c: 'x'.repeat(255) }],
  }
  const signature = { v: 7, r: '07'.repeat(32), s: '07'.repeat(32) }
  expect(await sign?.({ params })).toEqual({ signatures: [signature, signature] })
  expect(sent.map(({ ins, p1 }) => [ins, p1])).toEqual([
    [6, 1],
    [2, 1],
    [3, 1],
    [3, 1],
    [3, 0],
    [4, 0],
    [4, 0],
  ])
  expect(bytesToHex(sent[1]?.data ?? new Uint8Array())).toBe('00020203')

  reply = 65
  await expect(sign?.({ params })).rejects.toThrow('Unexpected data in response')
  await expect(sign?.({ params: { ...params, address: '0x00' } })).rejects.toThrow('No account')
})

import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { readHex } from '#core/encoding/hex.ts'
import type { Apdu } from '../apdu/apdu.ts'
import type { CommandSender } from '../commands/command.ts'
import { commands } from './address-book-codes.ts'
import { isRenameDerivationPathRequired } from './device-requirements.ts'
import { buildProvideContactPayload, buildRenamePayload, validateChainId } from './payloads.ts'
import { readProofs, sendToAddressBook } from './send-to-address-book.ts'
import { toDeviceIdentifier } from './stored-values.ts'

const bytes = (hex: string) => readHex(hex) ?? new Uint8Array()

/** Answers with the replies in turn, and the last one from then on. */
function scriptDevice(...replies: string[]) {
  const apdus: Apdu[] = []
  const device: CommandSender = {
    async sendCommand(command) {
      apdus.push(command.getApdu())
      const reply = bytes(replies[apdus.length - 1] ?? replies.at(-1) ?? '')
      const [data, statusCode] = [reply.slice(0, -2), reply.slice(-2)]
      return command.parseResponse({ data, statusCode }, 'pelloB')
    },
  }
  return { device, apdus }
}

test('payloads are written as the device reads them', () => {
  const [groupHandle, hmacProof, hmacRest] = ['aa', 'bb', 'cc'].map(bytes) as [
    Uint8Array,
    Uint8Array,
    Uint8Array,
  ]
  const identifier = bytes('0102')
  const contact = {
    contactName: 'Ann',
    scope: 'Main',
    identifier,
    groupHandle,
    hmacProof,
    hmacRest,
  }
  const payload = buildProvideContactPayload({ ...contact, blockchainFamily: 'EVM', chainId: 137 })
  expect(bytesToHex(payload)).toBe(
    [
      '010133',
      '020101',
      'f003416e6e',
      'f1044d61696e',
      'f2020102',
      'f601aa',
      '23080000000000000089',
      '510101',
      '2901bb',
      'f701cc',
    ].join(''),
  )
  const names = { newContactName: 'Bob', previousContactName: 'Ann', groupHandle, hmacProof }
  expect(bytesToHex(buildRenamePayload(names, true))).toBe(
    `01012e020101f003426f62f303416e6ef601aa6915058000002c8000003c80000000${'00'.repeat(8)}2901bb`,
  )
  expect(() => buildProvideContactPayload({ ...contact, blockchainFamily: 'sui' })).toThrow(
    'Unsupported blockchain family: sui',
  )
})

test.each([
  ['1', 'must be number or bigint, got string'],
  [1.5, 'must be an integer'],
  [-1, 'must be positive'],
  [2n ** 64n, 'exceeds uint64 range (max 18446744073709551615)'],
])('%o is no chain id', (chainId, message) => {
  expect(() => validateChainId(chainId)).toThrow(message)
  validateChainId(2n ** 64n - 1n)
})

test.each([
  [253, [[0, 255]]],
  [
    254,
    [
      [0, 255],
      [0x80, 1],
    ],
  ],
])('%i bytes go in the parts %o', async (length, parts) => {
  const { device, apdus } = scriptDevice('9000')
  await sendToAddressBook(device, commands.register, new Uint8Array(length), () => {})
  expect(apdus.map(({ p2, data }) => [p2, data.length])).toEqual(parts)
  expect(apdus[0]?.data.slice(0, 2)).toEqual(Uint8Array.of(0, length))
})

test.each([
  ['2e9000', 'Expected struct_type 0x2d, got 0x2e'],
  [`2d${'00'.repeat(64 + 32 + 31)}9000`, 'hmac_rest missing or truncated'],
  ['9000', 'was incomplete'],
  ['6d00', 'unexpected status word (0x6d00)'],
  ['6982', 'did not make the proofs'],
])('the reply %s is refused', async (reply, message) => {
  const { device, apdus } = scriptDevice(reply)
  const read = readProofs(
    commands.register,
    ['groupHandle', 'hmacProof', 'hmacRest'],
    'was incomplete',
  )
  const result = await sendToAddressBook(device, commands.register, new Uint8Array(9), read)
  expect(result).toMatchObject({ error: { message: expect.stringContaining(message) } })
  expect(apdus).toHaveLength(1)
})

test('only early systems are told the key of a name', () => {
  const versions = ['1.7.0-rc2', '1.7.0-rc3', '1.7.0', 'unknown']
  const answers = versions.map(version => isRenameDerivationPathRequired('pelloB', version))
  expect(answers).toEqual([true, false, false, false])
  expect(isRenameDerivationPathRequired('pelloA', '1.0.0')).toBe(false)
})

test('addresses of Tron are checked before the device gets them', () => {
  // The token contract that the chain's own documentation gives as its example.
  const address = 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t'
  expect(bytesToHex(toDeviceIdentifier(address, 'tron'))).toBe(
    '41a614f803b6fd780986a42c78ec9c7f77e6ded13c',
  )
  for (const wrong of [address.replace('j6t', 'j6s'), '1A1zP1eP5QGefi2DMPTfTL5SLmv7DivfNa', '0xab'])
    expect(() => toDeviceIdentifier(wrong, 'tron')).toThrow('is not a valid Tron address')
})

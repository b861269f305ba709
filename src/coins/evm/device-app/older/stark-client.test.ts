import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import type { Apdu } from '#device/apdu/apdu.ts'
import { fakeAppSession } from '../../testing/fake-app-session.ts'
import { createOlderAppClient } from './older-app-client.ts'

const path = "44'/60'"
const token = { address: `0x${'aa'.repeat(20)}`, quantization: 2n }
const typed = { ...token, quantizationType: 'erc20', mintableBlobOrTokenId: 3n }
const order = {
  sourceVault: 4,
  destinationVault: 5,
  amountSell: 6n,
  amountBuy: 7n,
  nonce: 8,
  timestamp: 9,
}
const { amountSell: amount, amountBuy: _, ...vaults } = order
const transfer = { ...vaults, amount, targetPublicKey: 'bb'.repeat(32) }

const sent: Apdu[] = []
const client = createOlderAppClient(
  fakeAppSession(apdu => {
    sent.push(apdu)
    return apdu.ins === 0x08 ? 0x6d00 : Uint8Array.of(0, ...Array(32).fill(1), ...Array(32).fill(2))
  }),
)
const zeros = (bytes: number) => '00'.repeat(bytes)
const number = (value: number, bytes: number) => value.toString(16).padStart(2 * bytes, '0')
const coin = 'aa'.repeat(20) + number(2, 32)
const rest = number(4, 4) + number(5, 4)
const typedCoin = `02${coin}${number(3, 32)}`
const ending = number(8, 4) + number(9, 4)

test.each([
  [
    'an order',
    () => client.starkSignOrder(path, { ...order, sell: token, buy: {} }),
    1,
    coin + zeros(52) + rest + number(6, 8) + number(7, 8) + ending,
  ],
  [
    'a typed order',
    () =>
      client.starkSignOrder_v2(path, { ...order, sell: typed, buy: { quantizationType: 'eth' } }),
    3,
    `${typedCoin}01${zeros(84)}${rest}${number(6, 8)}${number(7, 8)}${ending}`,
  ],
  [
    'a transfer',
    () => client.starkSignTransfer(path, { ...transfer, token }),
    2,
    coin + 'bb'.repeat(32) + rest + number(6, 8) + ending,
  ],
  [
    'a conditional transfer',
    () =>
      client.starkSignTransfer_v2(path, {
        ...transfer,
        token: typed,
        condition: { address: 'cc'.repeat(20), fact: `0x${'dd'.repeat(31)}` },
      }),
    5,
    `${typedCoin}${'bb'.repeat(32)}${rest}${number(6, 8)}${ending}00${'dd'.repeat(31)}${'cc'.repeat(20)}`,
  ],
])('StarkEx: %s', async (_what, sign, p1, fields) => {
  sent.length = 0
  expect(await sign()).toEqual({ r: `0x${'01'.repeat(32)}`, s: `0x${'02'.repeat(32)}` })
  const [{ data = new Uint8Array(), ...header } = {}] = sent
  expect(header).toEqual({ cla: 0xf0, ins: 0x04, p1, p2: 0 })
  expect(bytesToHex(data)).toBe(`028000002c8000003c${fields}`)
})

test('StarkEx: what the app does not know is no failure, what nobody knows is not asked', async () => {
  expect(await client.starkProvideQuantum_v2(typed)).toBe(false)
  expect(sent.at(-1)).toMatchObject({ ins: 0x08, p1: 2, data: { length: 84 } })
  sent.length = 0
  const odd = client.starkProvideQuantum_v2({ ...typed, quantizationType: 'gold' })
  await expect(odd).rejects.toThrow('invalid quantization type=gold')
  expect(sent).toEqual([])
})

import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { describe, expect, it } from 'vitest'
import {
  LegacyBlock,
  LegacyHashMode,
  LegacyInstruction,
} from '#coins/bitcoin/device-app/device-codes.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { expectedReview, makeTestPayment, signElsewhere } from '../test-payment.ts'
import { connect, encodePath, signPlain, signSegwit } from './test-wallet.ts'

const { PLAIN, BIP143_CASH, OVERWINTER } = LegacyHashMode

/** Without what the device adds to the first byte. */
const toDer = ([, ...rest]: Uint8Array) => Uint8Array.of(0x30, ...rest)

describe('a payment', () => {
  it.each([
    [44, signPlain],
    [49, signSegwit],
    [84, signSegwit],
  ] as const)('is signed as another library does: %i', async (purpose, sign) => {
    const wallet = await connect('Bitcoin@2.0.9')
    const payment = makeTestPayment(purpose)
    const signatures = await sign(wallet, payment)
    expect(signatures.map(toDer)).toEqual([0, 1].map(index => signElsewhere(payment, index)))
    expect(wallet.shown).toEqual(expectedReview)
  })

  it.each([
    ['Bitcoin Cash', 0x41, 'bitcoincash:qpm2qsznhks23z7629mms6s4cwef74vcwvy22gdx6a'],
    ['Bitcoin Gold', 0x41 + (79 << 8), 'G'],
  ])('of a fork does not count on the other side: %s', async (app, hashType, payee) => {
    const wallet = await connect(app)
    const payment = makeTestPayment(44)
    const options = { mode: BIP143_CASH, hashType: 0x41 }
    const signatures = await signSegwit(wallet, payment, options)
    for (const [index, { keyLock, publicKey }] of payment.coins.entries()) {
      const hash = payment.transaction.preimageWitnessV0(index, keyLock, hashType, 50_000n)
      const signature = toDer(signatures[index] ?? new Uint8Array()).slice(0, -1)
      const form = { prehash: false, format: 'der' } as const
      expect(secp256k1.verify(signature, hash, publicKey, form)).toBe(true)
    }
    expect(wallet.shown[0]).toContain(` to ${payee}`)
    await expect(signPlain(wallet, payment)).rejects.toMatchObject({ statusCode: 0x6b00 })
  })

  it('of Komodo is signed as another library does', async () => {
    const version = hexToBytes('0400008085202f89')
    const wallet = await connect('Komodo', { version, expiryHeight: new Uint8Array(4) })
    const [signature = new Uint8Array()] = await signSegwit(wallet, makeTestPayment(44), {
      mode: OVERWINTER,
    })
    expect(bytesToHex(toDer(signature))).toBe(
      '3044022041f7ff55d60bc0ed4d81f9f3fc15d94477b0812cb51c13de65026eb9b4bcd231' +
        '0220700759962700840755edafd2b27e42f650d99ea099e6ea36f42f89aa023f715001',
    )
  })

  it('is not signed when the user refuses', async () => {
    const wallet = await connect('Bitcoin@2.0.9')
    const payment = makeTestPayment(84)
    wallet.device.configure({ answers: { answer: 'refuse', after: 0 } })
    await expect(signSegwit(wallet, payment)).rejects.toMatchObject({ statusCode: 0x6985 })
    await expect(wallet.sign(payment.changePath, 1)).rejects.toMatchObject({ statusCode: 0xb007 })
  })

  it('is not signed with other outputs than those that the user has seen', async () => {
    const wallet = await connect('Dogecoin')
    const [payment, other] = [makeTestPayment(44), makeTestPayment(44)]
    await signPlain(wallet, payment)
    other.transaction.updateOutput(0, { amount: 75_000n })
    await expect(wallet.hashOutputs(other)).rejects.toMatchObject({ statusCode: 0x6a80 })
  })

  it('takes no amount that is not its own word', async () => {
    const wallet = await connect('Bitcoin@2.0.9')
    const coin = await wallet.trust(makeTestPayment(44).coins[0]?.source ?? new Uint8Array(), 1)
    expect(bytesToHex(coin.slice(38, 50))).toBe('0100000050c3000000000000')
    coin[43] = 0
    await expect(wallet.startHash(PLAIN, [{ coin }])).rejects.toMatchObject({ statusCode: 0x6a80 })
  })

  it('shows that it knows nothing of the inputs', async () => {
    const wallet = await connect('Bitcoin@2.0.9')
    const coin = new Uint8Array(1 + 36)
    await wallet.startHash(PLAIN, [{ coin, script: Uint8Array.of(0x51) }])
    await wallet.hashOutputs(makeTestPayment(44))
    expect(wallet.shown).toContain('Unverified inputs')
    expect(wallet.shown).toContain('Fees unknown')
  })
})

it.each([
  ['Bitcoin@2.0.9', 2, 84, 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu'],
  ['Bitcoin@2.0.9', 1, 49, '37VucYSaXLCAsxYyAPfbSi9eh4iEcbShgf'],
  ['Bitcoin Cash', 0, 44, '1LqBGSKuX5yYUonjxT5qGfpUsXKYYWeabA'],
  ['Bitcoin Cash', 3, 44, 'bitcoincash:qrvcdmgpk73zyfd8pmdl9wnuld36zh9n4gms8s0u59'],
])('shows an address: %s in form %i', async (app, form, purpose, address) => {
  const { send, shown } = await connect(app)
  const path = [purpose, 0, 0].map(level => level + HARDENED)
  const data = encodePath([...path, 0, 0])
  const answer = await send(LegacyInstruction.GET_PUBLIC_KEY, 1, form, data)
  expect(answer).toHaveLength(1 + 65 + 1 + address.length + 32)
  expect(new TextDecoder().decode(answer.slice(67, -32))).toBe(address)
  expect(shown).toEqual([address])
})

it('signs a message as another library does', async () => {
  const { send } = await connect('Dogecoin')
  const message = utf8ToBytes('Ich weiß, dass ich nichts weiß. '.repeat(10))
  const path = encodePath([44 + HARDENED, 3 + HARDENED, HARDENED, 0, 0])
  const length = Uint8Array.of(message.length >> 8, message.length)
  const { SIGN_MESSAGE } = LegacyInstruction
  await send(SIGN_MESSAGE, 0, 1, concatBytes(path, length, message.slice(0, 25)))
  for (let start = 25; start < message.length; start += 50)
    await send(SIGN_MESSAGE, 0, LegacyBlock.NEXT, message.slice(start, start + 50))
  const answer = await send(SIGN_MESSAGE, 0x80, 0, Uint8Array.of(0))

  const expected = base64.decode(
    'H9QoSnaklgI22j5hmbm0vG0/A+I+7l1jJ5EEEEWPJiwmUelAV69T6ngYK4R2qK7ej5uLrr4QbGG1QmMKsHQwEUQ=',
  )
  expect(answer[0]).toBe(0x30 + (expected[0] ?? 0) - 31)
  expect(secp256k1.Signature.fromBytes(toDer(answer), 'der').toBytes()).toEqual(expected.slice(1))
})

it('is spoken by older apps only', async () => {
  const { send } = await connect('Bitcoin@2.1.0')
  const asked = send(LegacyInstruction.GET_PUBLIC_KEY, 0, 0, encodePath([44 + HARDENED]))
  await expect(asked).rejects.toMatchObject({ statusCode: 0x6e00 })
})

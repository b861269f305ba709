import { utf8ToBytes } from '@noble/hashes/utils.js'
import { describe, expect, it } from 'vitest'
import { PolicyTransportClient } from '#coins/bitcoin/device-app/policy/policy-transport-client.ts'
import { createSingleSigPolicy } from '#coins/bitcoin/device-app/policy/single-sig-policy.ts'
import { PsbtVersion2 } from '#coins/bitcoin/psbt/psbt-version2.ts'
import { HARDENED } from '#core/derivation/derivation-path.ts'
import { openApp } from '../../../../device/opened-app.ts'
import { apps } from '../apps.ts'
import { expectedReview, makeTestPayment, type Purpose, signElsewhere } from '../test-payment.ts'

const unregistered = new Uint8Array(32)
const templates = { 44: 'pkh(@0/**)', 49: 'sh(wpkh(@0/**))', 84: 'wpkh(@0/**)', 86: 'tr(@0/**)' }

async function openAccount(purpose: Purpose) {
  const opened = await openApp(apps, 'Bitcoin')
  const client = new PolicyTransportClient(opened.transport)
  const path = [purpose, 0, 0].map(level => level + HARDENED)
  const masterFingerprint = await client.getMasterFingerprint()
  const xpub = await client.getExtendedPubkey(false, path)
  const policy = createSingleSigPolicy(templates[purpose], { masterFingerprint, path }, xpub)
  const sign = (psbt: PsbtVersion2, registration = unregistered) =>
    client.signPsbt(psbt, policy, registration, () => {})
  return { ...opened, client, policy, sign }
}

/** What the standards and other wallets give for the test phrase. */
it.each([
  [44, '1LqBGSKuX5yYUonjxT5qGfpUsXKYYWeabA'],
  [49, '37VucYSaXLCAsxYyAPfbSi9eh4iEcbShgf'],
  [84, 'bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu'],
  [86, 'bc1p5cyxnuxmeuwuvkwfem96lqzszd02n6xdcjrs20cac6yqjjwudpxqkedrcr'],
] as const)('shows the first address of an account: %i', async (purpose, address) => {
  const { client, policy, shown } = await openAccount(purpose)
  expect(await client.getWalletAddress(policy, unregistered, 0, 0, true)).toBe(address)
  expect(shown).toEqual([address])
})

it('signs a message as another library does', async () => {
  const { client, shown } = await openAccount(44)
  const message = 'Ich weiß, dass ich nichts weiß. '.repeat(10)
  const path = [44, 0, 0].map(level => level + HARDENED)
  expect(await client.signMessage(utf8ToBytes(message), [...path, 0, 0])).toBe(
    'IBaUVYHT2AAY3e4Vc22vtaJ6gIVLj2AGlerSmFxYnFynWPHeSCOMZWnEtBNPP1UjZuTaaJlJz7FPXTa7FxvIm00=',
  )
  expect(shown).toEqual([message])
})

describe('a payment', () => {
  const readPsbt = ({ transaction }: ReturnType<typeof makeTestPayment>) =>
    PsbtVersion2.deserialize(transaction.toPSBT(2))

  it.each([44, 49, 84, 86] as const)('is signed as another library does: %i', async purpose => {
    const { sign, shown } = await openAccount(purpose)
    const payment = makeTestPayment(purpose)
    const signatures = await sign(readPsbt(payment))
    expect([...signatures]).toEqual([0, 1].map(index => [index, signElsewhere(payment, index)]))
    expect(shown).toEqual(expectedReview)
  })

  it('is not signed when the user refuses', async () => {
    const { sign, device } = await openAccount(84)
    device.configure({ answers: { answer: 'refuse', after: 0 } })
    await expect(sign(readPsbt(makeTestPayment(84)))).rejects.toMatchObject({ statusCode: 0x6985 })
  })

  const amount = (satoshis: number) =>
    Uint8Array.of(satoshis & 255, satoshis >> 8, 0, 0, 0, 0, 0, 0)

  it('shows what only claims to be change, coins of others and unverified amounts', async () => {
    const { sign, shown } = await openAccount(84)
    const psbt = readPsbt(makeTestPayment(84))
    const others = readPsbt(makeTestPayment(49))
    psbt.setOutputScript(1, others.getOutputScript(1))
    psbt.maps.inputs[1] = others.maps.inputs[1] ?? new Map()
    psbt.maps.inputs[0]?.delete('00')
    expect([...(await sign(psbt)).keys()]).toEqual([0])
    expect(shown).toEqual([
      'Unverified inputs',
      'Inputs of others',
      expectedReview[0],
      expect.stringMatching(/^0\.00028\sBTC to 3/),
      expectedReview[1],
    ])
  })

  it.each<[string, Purpose, (psbt: PsbtVersion2) => void]>([
    [
      'another amount than its source has',
      84,
      psbt => {
        const { scriptPubKey = new Uint8Array() } = psbt.getInputWitnessUtxo(0) ?? {}
        psbt.setInputWitnessUtxo(0, { amount: amount(60_000), scriptPubKey })
      },
    ],
    [
      'another source than it spends',
      44,
      psbt => psbt.setInputPreviousTxId(0, psbt.getInputPreviousTxid(1)),
    ],
    ['more than the inputs are worth', 84, psbt => psbt.setOutputAmount(1, amount(40_000))],
    [
      'no coin of the account',
      84,
      psbt => {
        for (const index of [0, 1]) psbt.deleteInputEntries(index, [6])
      },
    ],
    ['another hash type', 84, psbt => psbt.setInputSighashType(0, 3)],
    ['money that nobody gets', 84, psbt => psbt.setOutputScript(0, Uint8Array.of(0x6a))],
    ['an output without an address', 84, psbt => psbt.setOutputScript(0, Uint8Array.of(0x51))],
  ])('is refused with %s', async (_, purpose, change) => {
    const { sign } = await openAccount(purpose)
    const psbt = readPsbt(makeTestPayment(purpose))
    change(psbt)
    await expect(sign(psbt)).rejects.toMatchObject({ statusCode: 0x6a80 })
  })
})

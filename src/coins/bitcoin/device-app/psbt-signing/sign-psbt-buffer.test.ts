import { hexToBytes } from '@noble/hashes/utils.js'
import { Transaction as WrittenTransaction } from '@scure/btc-signer'
import { Transaction } from 'bitcoinjs-lib'
import { expect, test } from 'vitest'
import { openApp } from '#sandbox/device/opened-app.ts'
import { apps } from '#sandbox/families/bitcoin/app/apps.ts'
import { makeTestPayment, type Purpose } from '#sandbox/families/bitcoin/app/test-payment.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { isSignedByOwner } from '#sandbox/families/bitcoin/chain/owner-signature.ts'
import { classifyScript } from '../../bytes/classify-script.ts'
import { PsbtInputKey, PsbtOutputKey } from '../../psbt/psbt-key-types.ts'
import { getPsbtKeyType } from '../../psbt/psbt-maps.ts'
import { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import type { PsbtSigningOptions } from '../bitcoin-device-app.ts'
import { createBitcoinDeviceApp } from '../create-device-app.ts'

const isPayment = (line: string) => line.includes(' to ')

const formats = { 44: 'legacy', 49: 'p2sh', 84: 'bech32', 86: 'bech32m' } as const

async function preparePsbt(purpose: Purpose) {
  const { transport, shown } = await openApp(apps, 'Bitcoin')
  const { transaction, coins } = makeTestPayment(purpose)
  const options: PsbtSigningOptions = {
    accountPath: `${purpose}'/0'/0'`,
    addressFormat: formats[purpose],
    finalizePsbt: true,
    lastPlaces: [19, 19],
  }
  const spent = coins.map(({ script }) => ({ script, value: 50_000n }))
  const isSigned = (bytes: Uint8Array) => {
    const signed = Transaction.fromBuffer(bytes)
    const rules = getChainRules('bitcoin')
    return spent.every((_, index) => isSignedByOwner({ transaction: signed, index, spent }, rules))
  }
  return {
    app: createBitcoinDeviceApp({ transport }),
    transaction,
    coins,
    options,
    isSigned,
    shown,
  }
}

test.each([
  [44, 0],
  [49, 0],
  [49, 2],
  [84, 0],
  [86, 0],
  [86, 2],
] as const)('signs for an account of %i, and answers in version %i', async (purpose, version) => {
  const { app, transaction, options, isSigned } = await preparePsbt(purpose)
  const psbt = transaction.toPSBT(version)
  const { tx = '' } = await app.signPsbtBuffer(psbt, options)
  expect(isSigned(hexToBytes(tx))).toBe(true)

  const unfinished = await app.signPsbtBuffer(psbt, { ...options, finalizePsbt: false })
  expect(unfinished.tx).toBeUndefined()
  expect(PsbtVersion2.getPsbtVersionNumber(unfinished.psbt)).toBe(version)
  const elsewhere = WrittenTransaction.fromPSBT(unfinished.psbt)
  elsewhere.finalize()
  expect(isSigned(elsewhere.extract())).toBe(true)
})

const recordFields: Record<'inputs' | 'outputs', number[]> = {
  inputs: [PsbtInputKey.BIP32_DERIVATION, PsbtInputKey.TAP_BIP32_DERIVATION],
  outputs: [PsbtOutputKey.BIP_32_DERIVATION, PsbtOutputKey.TAP_BIP32_DERIVATION],
}

/** Changes what a PSBT says of where the keys come from, or takes it away. */
function changeKeyRecords(psbt: Uint8Array, change?: (origin: Uint8Array) => Uint8Array) {
  const changed = PsbtVersion2.deserialize(psbt)
  for (const side of ['inputs', 'outputs'] as const) {
    for (const map of changed.maps[side]) {
      for (const [key, origin] of map) {
        if (!recordFields[side].includes(getPsbtKeyType(key))) continue
        if (change) map.set(key, change(origin))
        else map.delete(key)
      }
    }
  }
  return changed
}

test.each([49, 84, 86] as const)('signs for %i when the PSBT names no seed', async purpose => {
  const { app, transaction, options, isSigned, shown } = await preparePsbt(purpose)
  // Of Taproot the count of leaves stands before the fingerprint.
  const start = purpose === 86 ? 1 : 0
  const nameless = changeKeyRecords(transaction.toPSBT(2), origin =>
    origin.slice().fill(0, start, start + 4),
  )
  const { tx = '' } = await app.signPsbtBuffer(nameless.serialize(), options)
  expect(isSigned(hexToBytes(tx))).toBe(true)
  expect(shown.filter(isPayment)).toHaveLength(1)
})

test.each([49, 84, 86] as const)('signs for %i when the PSBT names no keys', async purpose => {
  const { app, transaction, coins, options, isSigned, shown } = await preparePsbt(purpose)
  const bare = changeKeyRecords(transaction.toPSBT(2))
  if (purpose !== 86) {
    const omitted = [PsbtInputKey.WITNESS_UTXO, PsbtInputKey.REDEEM_SCRIPT]
    for (const index of coins.keys()) bare.deleteInputEntries(index, omitted)
  }
  const known = coins.map(({ script, path }) => {
    const { hashHex = '' } = classifyScript(script) ?? {}
    return [hashHex, path] as const
  })
  const { tx = '' } = await app.signPsbtBuffer(bare.serialize(), {
    ...options,
    knownAddressDerivations: new Map(known),
  })
  expect(isSigned(hexToBytes(tx))).toBe(true)
  // Nobody said that the change comes back.
  expect(shown.filter(isPayment)).toHaveLength(2)
})

test.each([
  [84, 8, 1],
  [84, 7, 2],
  [86, 7, 2],
] as const)(
  'for %i, with change at 8 and a sync that looks up to %i, the device shows %i payments',
  async (purpose, last, payments) => {
    const { app, transaction, options, shown } = await preparePsbt(purpose)
    await app.signPsbtBuffer(transaction.toPSBT(0), { ...options, lastPlaces: [19, last] })
    expect(shown.filter(isPayment)).toHaveLength(payments)
  },
)

test.each([
  ['none', 0x02],
  ['none, by anyone', 0x82],
  ['an output that is not there', 0x03],
])('never signs for %s of the outputs', async (what, sighashType) => {
  const { app, transaction, options, shown } = await preparePsbt(84)
  const psbt = PsbtVersion2.fromV0(transaction.toPSBT(0))
  psbt.setInputSighashType(1, sighashType)
  // Then the second input has no output of its own.
  if (what.startsWith('an')) psbt.maps.outputs.pop()
  psbt.setGlobalOutputCount(psbt.maps.outputs.length)
  const signing = app.signPsbtBuffer(psbt.serialize(), options)
  await expect(signing).rejects.toMatchObject({
    name: 'UnfitAppTransaction',
    message: expect.stringContaining('could pay with it to anybody'),
  })
  expect(shown).toEqual([])
})

test('signs its part of what several people pay', async () => {
  const { app, transaction, options, shown } = await preparePsbt(84)
  transaction.addInput({
    txid: '33'.repeat(32),
    index: 0,
    witnessUtxo: { script: hexToBytes(`0014${'44'.repeat(20)}`), amount: 1_000n },
  })
  const psbt = transaction.toPSBT(0)
  await expect(app.signPsbtBuffer(psbt, options)).rejects.toThrow('also spends from others')
  expect(shown).toEqual([])
  const signed = await app.signPsbtBuffer(psbt, { ...options, finalizePsbt: false })
  const { inputs } = PsbtVersion2.fromV0(signed.psbt).maps
  const signatures = inputs.map(map =>
    [...map.keys()].filter(key => getPsbtKeyType(key) === PsbtInputKey.PARTIAL_SIG),
  )
  expect(signatures.map(({ length }) => length)).toEqual([1, 1, 0])
})

test('a PSBT that is broken, too large or of another account never reaches the user', async () => {
  const { app, transaction, options, shown } = await preparePsbt(84)
  const psbt = transaction.toPSBT(0)
  for (let length = 0; length < psbt.length; length += 7) {
    const error = { name: 'InvalidTransactionBytes' }
    await expect(app.signPsbtBuffer(psbt.slice(0, length), options)).rejects.toMatchObject(error)
  }
  const foreign = app.signPsbtBuffer(psbt, { ...options, accountPath: "84'/0'/1'" })
  await expect(foreign).rejects.toThrow('spends nothing of the account')
  const lying = PsbtVersion2.fromV0(psbt)
  for (const index of [0, 1]) {
    const scriptPubKey = hexToBytes(`0014${'44'.repeat(20)}`)
    lying.setInputWitnessUtxo(index, { amount: new Uint8Array(8), scriptPubKey })
  }
  const claimed = app.signPsbtBuffer(lying.serialize(), options)
  await expect(claimed).rejects.toThrow('spends nothing of the account')

  const large = PsbtVersion2.fromV0(psbt)
  large.setOutputScript(0, new Uint8Array(100_000))
  const huge = app.signPsbtBuffer(large.serialize(), options)
  await expect(huge).rejects.toThrow('too large')
  expect(shown).toEqual([])
})

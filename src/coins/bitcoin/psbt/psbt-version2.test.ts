import { hexToBytes } from '@noble/hashes/utils.js'
import { base64, base64urlnopad } from '@scure/base'
import { p2sh, p2tr, p2wpkh, Transaction } from '@scure/btc-signer'
import { expect, test } from 'vitest'
import { ByteWriter } from '../bytes/byte-writer.ts'
import { encodeKeyOrigin, encodeTaprootKeyOrigin } from '../bytes/key-origin.ts'
import { decodePsbtText } from './decode-psbt-text.ts'
import { PsbtGlobalKey, PsbtInputKey, PsbtOutputKey } from './psbt-key-types.ts'
import { toPsbtKey } from './psbt-maps.ts'
import { PsbtVersion2 } from './psbt-version2.ts'

const pubkey = hexToBytes('0330d54fd0dd420a6e5f8d3624f5f3482cae350f79d5f0753bf5beef9c2d91af3c')
const xOnlyKey = pubkey.slice(1)
const nested = p2sh(p2wpkh(pubkey))
const taproot = p2tr(xOnlyKey)
const path = [0x80000000 + 84, 0x80000000, 0x80000000, 1, 5]

/** Written by another library. */
function writePsbt(psbtVersion: 0 | 2, version = 2): Uint8Array {
  const origin = { fingerprint: 0x73c5da0a, path }
  const taprootOrigin = { hashes: [], der: origin }
  const transaction = new Transaction({ version, lockTime: 800_000 })
  transaction.addInput({
    txid: '11'.repeat(32),
    index: 7,
    sequence: 0xfffffffd,
    sighashType: 1,
    witnessUtxo: { amount: 5_000_000_000n, script: nested.script },
    redeemScript: nested.redeemScript,
    bip32Derivation: [[pubkey, origin]],
  })
  transaction.addInput({
    txid: '22'.repeat(32),
    index: 0,
    witnessUtxo: { amount: 600n, script: taproot.script },
    tapBip32Derivation: [[xOnlyKey, taprootOrigin]],
  })
  transaction.addOutput({
    script: taproot.script,
    amount: 1_000n,
    tapBip32Derivation: [[xOnlyKey, taprootOrigin]],
  })
  return transaction.toPSBT(psbtVersion)
}

const toAmount = (satoshis: number) => new ByteWriter().writeUInt64(satoshis).buffer()

function buildPsbt(): PsbtVersion2 {
  const origin = { masterFingerprint: hexToBytes('73c5da0a'), path }
  const psbt = new PsbtVersion2()
  psbt.setGlobalTxVersion(2)
  psbt.setGlobalFallbackLocktime(800_000)
  psbt.setGlobalInputCount(2)
  psbt.setGlobalOutputCount(1)
  psbt.setGlobalPsbtVersion(2)
  psbt.setInputPreviousTxId(0, new Uint8Array(32).fill(0x11))
  psbt.setInputOutputIndex(0, 7)
  psbt.setInputSequence(0, 0xfffffffd)
  psbt.setInputSighashType(0, 1)
  psbt.setInputWitnessUtxo(0, { amount: toAmount(5_000_000_000), scriptPubKey: nested.script })
  psbt.setInputRedeemScript(0, nested.redeemScript ?? expect.unreachable())
  psbt.maps.inputs[0]?.set(
    toPsbtKey(PsbtInputKey.BIP32_DERIVATION, pubkey),
    encodeKeyOrigin(origin),
  )
  psbt.setInputPreviousTxId(1, new Uint8Array(32).fill(0x22))
  psbt.setInputOutputIndex(1, 0)
  psbt.setInputSequence(1, 0xffffffff)
  psbt.setInputWitnessUtxo(1, { amount: toAmount(600), scriptPubKey: taproot.script })
  const taprootRecord = encodeTaprootKeyOrigin({ hashes: [], ...origin })
  psbt.maps.inputs[1]?.set(toPsbtKey(PsbtInputKey.TAP_BIP32_DERIVATION, xOnlyKey), taprootRecord)
  psbt.setOutputAmount(0, toAmount(1_000))
  psbt.setOutputScript(0, taproot.script)
  psbt.maps.outputs[0]?.set(toPsbtKey(PsbtOutputKey.TAP_BIP32_DERIVATION, xOnlyKey), taprootRecord)
  return psbt
}

test('a PSBT holds what other software writes, in both versions', () => {
  const built = buildPsbt()
  const read = PsbtVersion2.deserialize(writePsbt(2))
  read.maps.global.delete('06') // This wallet never says whether others may add inputs.
  expect(built.maps).toEqual(read.maps)
  expect(PsbtVersion2.fromV0(writePsbt(0)).maps).toEqual(read.maps)
  expect(PsbtVersion2.deserialize(built.serialize()).maps).toEqual(read.maps)
  expect(
    [0, 2].map(version => PsbtVersion2.getPsbtVersionNumber(writePsbt(version as 0 | 2))),
  ).toEqual([0, 2])
})

test('fields are found by type and by key', () => {
  const psbt = PsbtVersion2.deserialize(writePsbt(2))
  expect(psbt.getInputKeyDatas(1, PsbtInputKey.TAP_BIP32_DERIVATION)).toEqual([xOnlyKey])
  expect(psbt.getInputWitnessUtxo(1)?.scriptPubKey).toEqual(taproot.script)
  psbt.deleteInputEntries(0, [PsbtInputKey.BIP32_DERIVATION, PsbtInputKey.WITNESS_UTXO])
  expect(psbt.getInputKeyDatas(0, PsbtInputKey.BIP32_DERIVATION)).toEqual([])
  expect(psbt.getInputRedeemScript(0)).toEqual(nested.redeemScript)
})

test('what is cut short, too long or incomplete is refused', () => {
  const readers = [
    { bytes: writePsbt(0), read: (bytes: Uint8Array) => PsbtVersion2.fromV0(bytes) },
    { bytes: writePsbt(2), read: (bytes: Uint8Array) => PsbtVersion2.deserialize(bytes) },
  ]
  const refusal = expect.objectContaining({ name: 'InvalidTransactionBytes' })
  for (const { bytes, read } of readers) {
    for (let length = 0; length < bytes.length; length++) {
      expect(() => read(bytes.slice(0, length))).toThrow(refusal)
    }
    expect(() => read(Uint8Array.of(...bytes, 0))).toThrow(refusal)
  }
  const boundless = buildPsbt()
  boundless.setGlobalInputCount(Number.MAX_SAFE_INTEGER)
  const unpaid = buildPsbt()
  unpaid.maps.outputs[0]?.delete('03')
  const ambiguous = buildPsbt()
  ambiguous.maps.global.set(`0${PsbtGlobalKey.UNSIGNED_TX}`, new Uint8Array())
  for (const psbt of [boundless, unpaid, ambiguous]) {
    expect(() => PsbtVersion2.deserialize(psbt.serialize())).toThrow(refusal)
  }
})

test('transactions of version 1 must be allowed', () => {
  expect(() => PsbtVersion2.fromV0(writePsbt(0, 1))).toThrow('Transaction version 1 detected')
  expect(PsbtVersion2.fromV0(writePsbt(0, 1), true).getGlobalTxVersion()).toBe(1)
})

test('a PSBT comes as text in several forms', () => {
  const bytes = hexToBytes('70736274ff01fbefbe')
  const hex = '70736274FF01fbefbe'
  const texts = [
    ` ${base64.encode(bytes)}\n`,
    base64urlnopad.encode(bytes),
    ` ${hex} `,
    'cHNi dP8B\n++++',
  ]
  for (const text of texts) expect(decodePsbtText(text)).toEqual(bytes)
  // An odd count of digits is no hexadecimal.
  expect(decodePsbtText('abc')).toEqual(base64.decode('abc='))
  expect(() => decodePsbtText('')).toThrow('Invalid PSBT: not valid base64')
  expect(() => decodePsbtText('(cHNi)')).toThrow('Invalid PSBT: not valid base64')
  expect(() => decodePsbtText('  ')).toThrow('Invalid PSBT: empty buffer')
})

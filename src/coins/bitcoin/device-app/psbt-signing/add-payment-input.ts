import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { decodeExtendedKey } from '../../address/extended-key.ts'
import { serializeTransactionForDevice } from '../../bytes/serialize-transaction.ts'
import { InvalidTransactionBytes } from '../../errors.ts'
import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import { type OwnKey, recordOwnKey } from './key-records.ts'
import type { SigningAccount } from './signing-account.ts'

/** Tells the device what an input spends, and with which key, which is the result. */
export async function addPaymentInput(
  device: PolicyTransportClient,
  psbt: PsbtVersion2,
  index: number,
  { payment, account }: { payment: PaymentArguments; account: SigningAccount },
): Promise<OwnKey> {
  const { inputs, associatedKeysets, sigHashType } = payment
  const [input, keyset] = [inputs[index], associatedKeysets[index]]
  if (!input || keyset === undefined) throw new Error(`No key for input ${index}`)
  const [source, outputIndex, redeemScriptHex, sequence] = input
  const output = source.outputs?.[outputIndex]
  if (!output) throw new InvalidTransactionBytes('Missing outputs array in transaction to sign')

  const path = splitDerivationPath(keyset)
  const { publicKey } = decodeExtendedKey(await device.getExtendedPubkey(false, path))
  const { redeemScript } = account.type.lock(publicKey)
  checkRedeemScript(redeemScriptHex, redeemScript, index)

  const transaction = serializeTransactionForDevice(source, true)
  psbt.setInputPreviousTxId(index, sha256(sha256(transaction)))
  psbt.setInputOutputIndex(index, outputIndex)
  if (sequence !== undefined) psbt.setInputSequence(index, sequence)
  if (sigHashType !== undefined) psbt.setInputSighashType(index, sigHashType)
  const { isSegwit, isTaproot } = account.type
  // Signatures of Taproot hold for all amounts, so the device needs no proof of them.
  if (!isTaproot) psbt.setInputNonWitnessUtxo(index, transaction)
  if (isSegwit)
    psbt.setInputWitnessUtxo(index, { amount: output.amount, scriptPubKey: output.script })
  if (redeemScript) psbt.setInputRedeemScript(index, redeemScript)
  const map = psbt.maps.inputs[index]
  if (map) recordOwnKey(map, 'inputs', { publicKey, path }, account)
  return { publicKey, path }
}

function checkRedeemScript(
  suppliedHex: string | undefined,
  expected: Uint8Array | undefined,
  index: number,
): void {
  const expectedHex = expected && bytesToHex(expected)
  if (suppliedHex === undefined || !expectedHex || suppliedHex === expectedHex) return
  throw new Error(
    `User-supplied redeemScript ${suppliedHex} doesn't\n       match expected ${expectedHex} for input ${index}`,
  )
}

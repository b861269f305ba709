import { equalBytes } from '@noble/curves/utils.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { decodeExtendedKey } from '../../address/extended-key.ts'
import { ByteReader } from '../../bytes/byte-reader.ts'
import { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import type { PaymentArguments } from '../payment-arguments.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import { countSteps } from '../signing-steps.ts'
import { type AccountType, getAccountType } from './account-types.ts'
import { addPaymentInput } from './add-payment-input.ts'
import { extractTransaction } from './extract-transaction.ts'
import { finalizePsbt } from './finalize-psbt.ts'
import { type OwnKey, recordOwnKey } from './key-records.ts'
import { signWithAccount } from './sign-with-account.ts'
import { askSigningAccount, type SigningAccount } from './signing-account.ts'

/** Gives the signed transaction in hexadecimal. */
export async function signPayment(
  device: PolicyTransportClient,
  payment: PaymentArguments,
): Promise<string> {
  const { inputs, associatedKeysets, changePath } = payment
  const [firstKeyset] = associatedKeysets
  if (inputs.length === 0 || firstKeyset === undefined) throw new Error('No inputs')
  const accountPath = toAccountPath(firstKeyset)
  if (changePath && toAccountPath(changePath) !== accountPath)
    throw new Error(`Path ${changePath} not in account ${accountPath}`)
  const reportStep = countSteps(2 * inputs.length, payment.onDeviceStreaming)
  const type = chooseAccountType(payment)
  const account = await askSigningAccount(device, splitDerivationPath(accountPath), type)

  const psbt = createPsbt(payment)
  const keys = new Map<number, OwnKey>()
  for (const index of inputs.keys()) {
    reportStep()
    keys.set(index, await addPaymentInput(device, psbt, index, { payment, account }))
  }
  addOutputs(psbt, hexToBytes(payment.outputScriptHex))
  if (changePath) await markChange(device, psbt, splitDerivationPath(changePath), account)

  await signWithAccount(device, psbt, { ...payment, account, keys, reportStep })
  finalizePsbt(psbt)
  return bytesToHex(extractTransaction(psbt))
}

/** Two levels above that of one of its keys. */
function toAccountPath(keyPath: string): string {
  return keyPath.split('/').slice(0, -2).join('/')
}

function chooseAccountType({ additionals = [], segwit }: PaymentArguments): AccountType {
  if (additionals.includes('bech32m')) return getAccountType('bech32m')
  if (additionals.includes('bech32')) return getAccountType('bech32')
  return getAccountType(segwit ? 'p2sh' : 'legacy')
}

function createPsbt({ inputs, lockTime }: PaymentArguments): PsbtVersion2 {
  const psbt = new PsbtVersion2()
  if (lockTime !== undefined) psbt.setGlobalFallbackLocktime(lockTime)
  psbt.setGlobalInputCount(inputs.length)
  psbt.setGlobalPsbtVersion(2)
  psbt.setGlobalTxVersion(2)
  return psbt
}

function addOutputs(psbt: PsbtVersion2, outputs: Uint8Array): void {
  const reader = new ByteReader(outputs)
  const count = reader.readVarInt()
  psbt.setGlobalOutputCount(count)
  for (let index = 0; index < count; index++) {
    psbt.setOutputAmount(index, reader.readSlice(8))
    psbt.setOutputScript(index, reader.readVarSlice())
  }
}

/** The device finds out that the change comes back, and does not show it as a payment. */
async function markChange(
  device: PolicyTransportClient,
  psbt: PsbtVersion2,
  path: number[],
  account: SigningAccount,
): Promise<void> {
  const { publicKey } = decodeExtendedKey(await device.getExtendedPubkey(false, path))
  const { script, redeemScript } = account.type.lock(publicKey)
  const change = [...psbt.maps.outputs.entries()].filter(([index]) =>
    equalBytes(psbt.getOutputScript(index), script),
  )
  if (change.length === 0)
    throw new Error(`Change script not found among outputs! ${bytesToHex(script)}`)
  for (const [index, map] of change) {
    if (redeemScript) psbt.setOutputRedeemScript(index, redeemScript)
    recordOwnKey(map, 'outputs', { publicKey, path }, account)
  }
}

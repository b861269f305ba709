import { bytesToHex } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { UnfitAppTransaction } from '#core/errors/coin-errors.ts'
import { LARGEST_RELAYED } from '../../bytes/transaction-record.ts'
import { PsbtGlobalKey } from '../../psbt/psbt-key-types.ts'
import { toPsbtKey } from '../../psbt/psbt-maps.ts'
import { writePsbtV0 } from '../../psbt/psbt-to-v0.ts'
import { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import { readOpenParts } from '../../psbt/signature-scope.ts'
import type { PsbtSigningOptions, SignedPsbt } from '../bitcoin-device-app.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import { countSteps } from '../signing-steps.ts'
import { getAccountType } from './account-types.ts'
import { extractTransaction } from './extract-transaction.ts'
import { finalizePsbt, isInputFinal } from './finalize-psbt.ts'
import { findOwnKeys, type OwnKeys } from './find-own-keys.ts'
import { dropKeyRecords, type OwnKey } from './key-records.ts'
import { signWithAccount } from './sign-with-account.ts'
import { askSigningAccount, type SigningAccount } from './signing-account.ts'
import { readSpentOutput } from './spent-output.ts'

/** Signs what an account has to sign of a transaction that somebody else has put together. */
export async function signPsbtBuffer(
  device: PolicyTransportClient,
  bytes: Uint8Array,
  options: PsbtSigningOptions,
): Promise<SignedPsbt> {
  const isVersion2 = PsbtVersion2.getPsbtVersionNumber(bytes) === 2
  const psbt = PsbtVersion2.read(bytes)
  requireRelayableSize(psbt)
  const path = splitDerivationPath(options.accountPath)
  const account = await askSigningAccount(device, path, getAccountType(options.addressFormat))
  const keys = findOwnKeys(psbt, 'inputs', account, options.knownAddressDerivations)
  const change = findOwnKeys(psbt, 'outputs', account, options.knownAddressDerivations)
  hideFarChange(psbt, change, options)
  requireOwnInputs(psbt, keys, options)
  for (const [index, key] of keys) completeSpentOutput(psbt, index, key, account)

  const reportStep = countSteps(keys.size, options.onDeviceStreaming)
  await signWithAccount(device, psbt, { ...options, account, keys, reportStep })
  // Without this entry nobody may add inputs or outputs any more, which would undo the signatures.
  psbt.maps.global.delete(toPsbtKey(PsbtGlobalKey.TX_MODIFIABLE))
  if (options.finalizePsbt) finalizePsbt(psbt)
  return {
    psbt: isVersion2 ? psbt.serialize() : writePsbtV0(psbt, bytes),
    ...(options.finalizePsbt && { tx: bytesToHex(extractTransaction(psbt)) }),
  }
}

/** In bytes, without what unlocks the coin. */
const INPUT_SIZE = 41
const AMOUNT_SIZE = 8

function requireRelayableSize(psbt: PsbtVersion2): void {
  const { inputs, outputs } = psbt.maps
  const scriptSizes = outputs.map((_, index) => psbt.getOutputScript(index).length)
  const size = scriptSizes.reduce(
    (sum, scriptSize) => sum + AMOUNT_SIZE + scriptSize,
    inputs.length * INPUT_SIZE,
  )
  if (size > LARGEST_RELAYED) throw new UnfitAppTransaction('The transaction is too large')
}

/**
 * The account's own key may lie where no sync ever looks. Who is not told of the key shows the output
 * as what it is: money that leaves.
 */
function hideFarChange(
  psbt: PsbtVersion2,
  change: OwnKeys,
  { lastPlaces }: PsbtSigningOptions,
): void {
  for (const [index, { path }] of change) {
    const [branch = 0, place = 0] = path.slice(-2)
    const map = psbt.maps.outputs[index]
    if (map && place > (lastPlaces[branch] ?? -1)) dropKeyRecords(map, 'outputs')
  }
}

/** The user is not to sign for nothing, or for a transaction that cannot be finished. */
function requireOwnInputs(
  psbt: PsbtVersion2,
  keys: OwnKeys,
  { finalizePsbt }: PsbtSigningOptions,
): void {
  if (keys.size === 0)
    throw new UnfitAppTransaction('The transaction spends nothing of the account')
  const indexes = [...psbt.maps.inputs.keys()]
  if (finalizePsbt && !indexes.every(index => keys.has(index) || isInputFinal(psbt, index)))
    throw new UnfitAppTransaction('The transaction also spends from others')
  if ([...keys.keys()].some(index => readOpenParts(psbt, index) === 'all outputs'))
    throw new UnfitAppTransaction('Whoever has the signature could pay with it to anybody')
}

/** Many leave out of a segwit input what can be found in the transaction that it spends from. */
function completeSpentOutput(
  psbt: PsbtVersion2,
  index: number,
  { publicKey }: OwnKey,
  { type }: SigningAccount,
): void {
  const spent = readSpentOutput(psbt, index)
  if (type.isSegwit && spent) psbt.setInputWitnessUtxo(index, spent)
  const { redeemScript } = type.lock(publicKey)
  if (redeemScript) psbt.setInputRedeemScript(index, redeemScript)
}

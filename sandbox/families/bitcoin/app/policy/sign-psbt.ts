import { Transaction } from 'bitcoinjs-lib'
import { WalletDerivationMode } from '#coins/bitcoin/address/wallet-derivation-mode.ts'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { encodeVarint } from '#coins/bitcoin/bytes/varint.ts'
import { DeviceQuestion } from '#coins/bitcoin/device-app/device-codes.ts'
import { PsbtInputKey } from '#coins/bitcoin/psbt/psbt-key-types.ts'
import { getPsbtField, type PsbtMap } from '#coins/bitcoin/psbt/psbt-maps.ts'
import type { PsbtVersion2 } from '#coins/bitcoin/psbt/psbt-version2.ts'
import type { ChainRules } from '../../chain/chain-rules.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import { type ReviewedOutput, reviewTransaction } from '../review-transaction.ts'
import { askAccount, type PolicyAccount } from './account-policy.ts'
import { askPsbt } from './ask-psbt.ts'
import { findOwnPath, inputOrigins, outputOrigins } from './own-path.ts'
import type { Exchange } from './questions.ts'
import { signInput } from './sign-input.ts'
import { readSpentOutput, type SpentOutput } from './spent-output.ts'

/** Without a path it is somebody else's coin. */
type Coin = SpentOutput & { path?: number[]; hashType: number }

const CHANGE_BRANCH = 1

/** Hands over one signature for each input that belongs to the account. */
export async function* signPsbt(app: BitcoinApp, data: Uint8Array): Exchange {
  const request = new ByteReader(data)
  const account = yield* askAccount(request, app)
  const psbt = yield* askPsbt(request)
  const spent = await listCoins(psbt, account, app)
  const outputs = await listOutputs(psbt, account, app)
  const warnings = listWarnings(spent, account)
  await reviewTransaction(app, { outputs, spent: spent.map(({ value }) => value), warnings })

  const transaction = buildTransaction(psbt, outputs)
  const { mode } = account.kind
  for (const [index, { path, hashType }] of spent.entries()) {
    if (!path) continue
    const input = { transaction, index, spent, path, mode, hashType }
    const signature = await signInput(input, app.rules)
    yield Uint8Array.of(DeviceQuestion.YIELD, ...encodeVarint(index), ...signature)
  }
  return new Uint8Array()
}

async function listCoins(
  psbt: PsbtVersion2,
  account: PolicyAccount,
  { rules }: BitcoinApp,
): Promise<Coin[]> {
  const coins = psbt.maps.inputs.map(async (map, index) => {
    const spent = readSpentOutput(psbt, index)
    const path = await findOwnPath(map, inputOrigins, spent.script, account, rules)
    return { ...spent, path, hashType: readHashType(map, account, rules) }
  })
  return Promise.all(coins)
}

async function listOutputs(
  psbt: PsbtVersion2,
  account: PolicyAccount,
  { rules }: BitcoinApp,
): Promise<ReviewedOutput[]> {
  const outputs = psbt.maps.outputs.map(async (map, index) => {
    const script = psbt.getOutputScript(index)
    const value = BigInt(new ByteReader(psbt.getOutputAmount(index)).readUInt64())
    const path = await findOwnPath(map, outputOrigins, script, account, rules)
    return { script, value, isChange: path?.at(-2) === CHANGE_BRANCH }
  })
  return Promise.all(outputs)
}

function listWarnings(coins: Coin[], { kind: { mode } }: PolicyAccount): string[] {
  const own = coins.filter(({ path }) => path)
  requireData(own.length > 0)
  const isProven = own.every(coin => coin.isProven)
  // Only signatures of segwit hold for the very amount that the wallet claims.
  requireData(isProven || mode !== WalletDerivationMode.LEGACY)
  return [
    ...(isProven || mode === WalletDerivationMode.TAPROOT ? [] : ['Unverified inputs']),
    ...(own.length === coins.length ? [] : ['Inputs of others']),
  ]
}

function buildTransaction(psbt: PsbtVersion2, outputs: ReviewedOutput[]): Transaction {
  const transaction = new Transaction()
  transaction.version = psbt.getGlobalTxVersion()
  transaction.locktime = psbt.getGlobalFallbackLocktime() ?? 0
  for (const index of psbt.maps.inputs.keys()) {
    const hash = psbt.getInputPreviousTxid(index)
    transaction.addInput(hash, psbt.getInputOutputIndex(index), psbt.getInputSequence(index))
  }
  for (const { script, value } of outputs) transaction.addOutput(script, value)
  return transaction
}

/** Other types would let others change what the person approves. */
function readHashType(
  input: PsbtMap,
  { kind: { mode } }: PolicyAccount,
  { hashType }: ChainRules,
): number {
  const allowed =
    mode === WalletDerivationMode.TAPROOT ? [Transaction.SIGHASH_DEFAULT, hashType] : [hashType]
  const field = getPsbtField(input, PsbtInputKey.SIGHASH_TYPE)
  const wanted = field ? new ByteReader(field).readUInt32() : allowed[0]
  requireData(wanted !== undefined && allowed.includes(wanted))
  return wanted
}

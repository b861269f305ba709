import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { FeeNotLoaded } from '#core/errors/coin-errors.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import {
  findEthereumForm,
  isEthereumAccount,
  readFilecoinAddress,
  toFilecoinText,
} from '../address.ts'
import { FILECOIN_ESTIMATION_RECIPIENT } from '../config.ts'
import { fetchFilecoinEstimatedFees, fetchRecentFees } from '../node/ask-explorer.ts'
import {
  encodeMessage,
  encodeTokenTransfer,
  type FilecoinMessage,
  FilecoinMethod,
} from './encode-message.ts'

type Call = Pick<FilecoinMessage, 'to' | 'value' | 'method' | 'params'>

/** A token is paid by a call of its contract, which takes none of the chain's own coins. */
function describeCall({
  recipient,
  amount,
  asset,
}: Pick<Intent, 'recipient' | 'amount' | 'asset'>) {
  if (asset.type === 'native') {
    const address = readFilecoinAddress(recipient)
    const isCall = !!address && isEthereumAccount(address)
    const method = isCall ? FilecoinMethod.InvokeEVM : FilecoinMethod.Transfer
    return { to: recipient, value: amount, method, params: new Uint8Array() } satisfies Call
  }
  const { assetReference: contract = '' } = asset
  if (!readFilecoinAddress(contract)) throw new Error('token contract address is not valid')
  const params = encodeTokenTransfer(recipient, amount)
  return { to: contract, value: 0n, method: FilecoinMethod.InvokeEVM, params } satisfies Call
}

export async function estimateFees(_context: CoinApiContext, intent: Intent): Promise<Fees> {
  const { sender, recipient, asset } = intent
  const isToken = asset.type !== 'native'
  // Until somebody is named who can get it, a payment to somebody else costs the same.
  const isKnown = isToken ? findEthereumForm(recipient) : readFilecoinAddress(recipient)
  const stand = isToken ? (asset.assetReference ?? '') : FILECOIN_ESTIMATION_RECIPIENT
  // Services estimate nothing for more than there is, and the user would not learn why.
  const call = describeCall({ asset, recipient: isKnown ? recipient : stand, amount: 1n })
  const fees = await fetchRecentFees({
    from: toFilecoinText(sender),
    to: toFilecoinText(call.to),
    methodNum: call.method,
    ...(isToken && { params: base64.encode(call.params), value: '0' }),
  })
  const { gas_fee_cap: gasFeeCap, gas_premium: gasPremium, gas_limit: gasLimit } = fees
  return { value: gasFeeCap * gasLimit, parameters: { gasFeeCap, gasPremium, gasLimit } }
}

/** Only an estimate tells it. */
export async function getNextSequence(_context: CoinApiContext, address: string): Promise<bigint> {
  const { nonce } = await fetchFilecoinEstimatedFees({
    from: toFilecoinText(address),
    to: FILECOIN_ESTIMATION_RECIPIENT,
    methodNum: FilecoinMethod.Transfer,
  })
  return nonce
}

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender, sequence } = intent
  const { gasLimit, gasFeeCap, gasPremium } = (customFees?.parameters ?? {}) as Partial<
    Record<string, bigint>
  >
  if (!gasLimit || !gasFeeCap || gasPremium === undefined) throw new FeeNotLoaded()
  const nonce = sequence ?? (await getNextSequence(context, sender))
  const gas = { gasLimit, gasFeeCap, gasPremium }
  const message = encodeMessage({ ...describeCall(intent), from: sender, nonce, ...gas })
  return { transaction: bytesToHex(message) }
}

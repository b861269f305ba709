import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { isValidMultiversxAddress } from '../address.ts'
import { MultiversXGuardedAccountError } from '../errors.ts'
import { getAccount, getNetworkConfig } from '../node/ask-api.ts'
import { buildCall } from './build-call.ts'
import { encodeTransaction } from './encode-transaction.ts'
import { estimateFees } from './estimate-fees.ts'

export async function craftTransaction(
  context: CoinApiContext,
  intent: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender, recipient: receiver } = intent
  if (!isValidMultiversxAddress(sender)) throw new Error(`Invalid sender address: ${sender}`)
  if (!isValidMultiversxAddress(receiver)) throw new Error(`Invalid recipient address: ${receiver}`)
  const [account, { chainId }, estimate] = await Promise.all([
    getAccount(context, sender),
    getNetworkConfig(context),
    estimateFees(context, intent),
  ])
  if (account.isGuarded) throw new MultiversXGuardedAccountError()
  const { value, data } = buildCall(intent)
  // As it was reviewed.
  const { gasLimit, gasPrice } = { ...estimate.parameters, ...customFees?.parameters }
  return {
    transaction: encodeTransaction({
      nonce: Number(intent.sequence ?? account.nonce),
      value: String(value),
      receiver,
      sender,
      gasPrice: Number(gasPrice),
      gasLimit: Number(gasLimit),
      data,
      chainID: chainId,
    }),
    details: { gasLimit, estimatedFee: String(customFees?.value ?? estimate.value) },
  }
}

export function combine(unsigned: string, signatures: string[]): string {
  const signature = takeOnlySignature('MultiversX', signatures)
  return JSON.stringify({ ...JSON.parse(unsigned), signature })
}

import type { CoinApiContext, FeeEstimateOptions, Fees, Intent } from '#core/model/coin-api.ts'
import { isImplicitNearAccount } from '../address.ts'
import {
  fetchNearProtocolConfig,
  getNearGasPrice,
  type ProtocolCosts,
} from '../node/protocol-costs.ts'
import { getNearStakingFees } from '../staking/limits.ts'

export async function estimateFees(
  context: CoinApiContext,
  { type, recipient }: Pick<Intent, 'type' | 'recipient'>,
  { customFeesParameters }: FeeEstimateOptions = {},
): Promise<Fees> {
  if (!recipient) return { value: 0n, parameters: {} }
  const chosen = String(customFeesParameters?.gasPrice ?? '')
  const [gasPrice, costs] = await Promise.all([
    /^0*[1-9]\d*$/.test(chosen) ? BigInt(chosen) : getNearGasPrice(context),
    fetchNearProtocolConfig(context),
  ])
  return {
    value: computeNearFee(type, recipient, gasPrice, costs),
    parameters: { gasPrice },
  }
}

/** A payment to an account without a name may have to open it. */
export function computeNearFee(
  mode: string,
  recipient: string,
  gasPrice: bigint,
  costs: ProtocolCosts,
): bigint {
  const { minGasPurchasePrice, transfer, receiptCreation, createAccount, addKey } = costs
  if (mode !== 'send') return getNearStakingFees({ gasPrice, minGasPurchasePrice })
  const mayOpen = isImplicitNearAccount(recipient)
  const parts = [transfer, receiptCreation, ...(mayOpen ? [createAccount, addKey] : [])]
  const sum = (side: 'send' | 'execution') => parts.reduce((total, cost) => total + cost[side], 0n)
  const later = mayOpen && minGasPurchasePrice > gasPrice ? minGasPurchasePrice : gasPrice
  return sum('send') * gasPrice + sum('execution') * later
}

import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { Intent } from '#core/model/coin-api.ts'
import { toEvenHex } from './encode-transaction.ts'

export type Call = {
  /** In EGLD. */
  value: bigint
  /** What the receiver is asked to do. */
  data: string
  /** Missing where nothing has to be worked out. */
  gasLimit?: bigint
}

const STAKING_GAS = 75_000_000n
const CLAIM_GAS = 6_000_000n
const TOKEN_GAS = 500_000n

export function buildCall({
  type,
  asset,
  amount,
}: Pick<Intent, 'type' | 'asset' | 'amount'>): Call {
  const isCoin = asset.type === 'native'
  if (type === 'send' && isCoin) return { value: amount, data: '' }
  if (type === 'send' && asset.assetReference) {
    const identifier = bytesToHex(utf8ToBytes(asset.assetReference))
    const data = `ESDTTransfer@${identifier}@${toEvenHex(amount)}`
    return { value: 0n, data, gasLimit: TOKEN_GAS }
  }
  if (!isCoin) throw new Error(`Unsupported asset type: ${asset.type}`)
  switch (type) {
    case 'delegate':
      return { value: amount, data: type, gasLimit: STAKING_GAS }
    case 'unDelegate':
      return { value: 0n, data: `${type}@${toEvenHex(amount)}`, gasLimit: STAKING_GAS }
    default:
      return { value: 0n, data: type, gasLimit: type === 'claimRewards' ? CLAIM_GAS : STAKING_GAS }
  }
}

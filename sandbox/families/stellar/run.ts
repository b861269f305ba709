import type { Asset, Operation } from '@stellar/stellar-base'
import { toAccount } from './read-transaction.ts'

export type Holder = {
  /** In stroops, as all amounts. */
  coins: bigint
  sequence: bigint
  /** Of each asset that it accepts, by "<code>:<issuer>". */
  assets: Map<string, bigint>
  needsMemo: boolean
}
export type Effect = { address: string; type: string; [field: string]: string }

const BASE_RESERVE = 5_000_000n

export const writeAmount = (stroops: bigint): string => {
  const digits = String(stroops).padStart(8, '0')
  return `${digits.slice(0, -7)}.${digits.slice(-7)}`
}

const readAmount = (text: string): bigint => {
  const [whole = '', part = ''] = text.split('.')
  return BigInt(whole + part.padEnd(7, '0'))
}

export const describeAsset = (asset: Asset): Record<string, string> =>
  asset.isNative()
    ? { asset_type: 'native' }
    : {
        asset_type: asset.getAssetType(),
        asset_code: asset.getCode(),
        asset_issuer: asset.getIssuer(),
      }

type Result = { code: string; effects: Effect[] }

const fail = (code: string): Result => ({ code, effects: [] })

export function runOperation(
  holders: Map<string, Holder>,
  source: string,
  operation: Operation,
  height: bigint,
): Result {
  const sender = holders.get(source)
  if (!sender) return fail('op_no_source_account')
  const getFreeCoins = () => sender.coins - BASE_RESERVE * BigInt(2 + sender.assets.size)

  switch (operation.type) {
    case 'createAccount': {
      const { destination, startingBalance } = operation
      const amount = readAmount(startingBalance)
      if (holders.has(destination)) return fail('op_already_exists')
      if (amount < 2n * BASE_RESERVE) return fail('op_low_reserve')
      if (amount > getFreeCoins()) return fail('op_underfunded')
      sender.coins -= amount
      const sequence = height << 32n
      holders.set(destination, { coins: amount, sequence, assets: new Map(), needsMemo: false })
      return {
        code: 'op_success',
        effects: [
          { address: destination, type: 'account_created', starting_balance: startingBalance },
          {
            address: source,
            type: 'account_debited',
            amount: startingBalance,
            asset_type: 'native',
          },
        ],
      }
    }
    case 'payment': {
      const { asset, amount: text } = operation
      const destination = toAccount(operation.destination)
      const recipient = holders.get(destination)
      if (!recipient) return fail('op_no_destination')
      const amount = readAmount(text)
      if (asset.isNative()) {
        if (amount > getFreeCoins()) return fail('op_underfunded')
        sender.coins -= amount
        recipient.coins += amount
      } else {
        const name = asset.toString()
        const isIssuer = (address: string) => address === asset.getIssuer()
        const held = sender.assets.get(name)
        const taken = recipient.assets.get(name)
        if (held === undefined && !isIssuer(source)) return fail('op_src_no_trust')
        if (taken === undefined && !isIssuer(destination)) return fail('op_no_trust')
        if (held !== undefined && held < amount) return fail('op_underfunded')
        if (held !== undefined) sender.assets.set(name, held - amount)
        if (taken !== undefined) recipient.assets.set(name, taken + amount)
      }
      const moved = { amount: text, ...describeAsset(asset) }
      return {
        code: 'op_success',
        effects: [
          { address: destination, type: 'account_credited', ...moved },
          { address: source, type: 'account_debited', ...moved },
        ],
      }
    }
    case 'changeTrust': {
      const name = String(operation.line)
      if (getFreeCoins() < BASE_RESERVE) return fail('op_low_reserve')
      if (!sender.assets.has(name)) sender.assets.set(name, 0n)
      return { code: 'op_success', effects: [{ address: source, type: 'trustline_created' }] }
    }
    default:
      return fail('op_not_supported')
  }
}

import type { ChainOperation } from '#core/model/coin-api.ts'
import type { Activity, TokenTransfer } from '../node/ask-indexer.ts'
import { toAsset } from '../tokens.ts'

const stakingTypes: Partial<Record<string, string>> = {
  stake: 'STAKE',
  unstake: 'UNSTAKE',
  finalize: 'FINALIZE_UNSTAKE',
}

/** What the parts of one operation did to the account. It pays for all of them together. */
export function toChainOperations(address: string, group: Activity[]): ChainOperation[] {
  const isOwn = ({ sender, initiator }: Activity) => (initiator ?? sender).address === address
  // A baker is named in the delegations and stakes of others, too.
  const parts = group.filter(part => part.type === 'transaction' || isOwn(part))
  // What contracts do among themselves only costs something.
  const moves = parts.filter(
    ({ type, sender, target }) =>
      sender.address === address || (type === 'transaction' && target?.address === address),
  )
  // Telling the key is a part of the first payment.
  const others = moves.filter(({ type }) => type !== 'reveal')
  const shown = others.length > 0 ? others : moves
  const payer = parts.find(isOwn) ?? parts[0]
  const fees = parts.filter(part => isOwn(part) || !parts.some(isOwn)).reduce(addCosts, 0n)
  return shown.map((part): ChainOperation => {
    const { id, hash, level, timestamp, sender, status, counter } = part
    const { type, value, recipient } = describe(address, part)
    return {
      id: String(id),
      type,
      value,
      senders: [sender.address],
      recipients: recipient ? [recipient] : [],
      asset: { type: 'native' },
      tx: {
        hash,
        block: { height: level, hash: '', time: timestamp },
        fees,
        feesPayer: (payer?.initiator ?? payer?.sender ?? sender).address,
        date: timestamp,
        failed: status !== 'applied',
      },
      ...(counter && { details: { sequence: counter } }),
    }
  })
}

export const addCosts = (sum: bigint, { bakerFee, storageFee, allocationFee }: Activity): bigint =>
  sum + (bakerFee ?? 0n) + (storageFee ?? 0n) + (allocationFee ?? 0n)

type Described = { type: string; value: bigint; recipient?: string | undefined }

export function describe(address: string, part: Activity): Described {
  const { type, sender, target, newDelegate, baker, action, amount } = part
  const { originatedContract, contractBalance } = part
  switch (type) {
    case 'reveal':
      return { type: 'REVEAL', value: 0n }
    case 'origination':
      return {
        type: 'OUT',
        value: contractBalance ?? 0n,
        recipient: originatedContract?.address,
      }
    case 'delegation':
      return {
        type: newDelegate ? 'DELEGATE' : 'UNDELEGATE',
        value: 0n,
        recipient: newDelegate?.address,
      }
    case 'staking':
      return {
        type: stakingTypes[action ?? ''] ?? 'FEES',
        value: amount ?? 0n,
        recipient: baker?.address,
      }
    default: {
      const recipient = target?.address
      if (sender.address !== address) return { type: 'IN', value: amount ?? 0n, recipient }
      const isKept = recipient === address
      return { type: isKept ? 'FEES' : 'OUT', value: isKept ? 0n : (amount ?? 0n), recipient }
    }
  }
}

/** What it cost stands beside the coins. */
export function toTokenOperations(
  address: string,
  { id, level, timestamp, token, from, to, amount }: TokenTransfer,
  hash: string,
): ChainOperation[] {
  const common = {
    id: `token ${id}`,
    value: amount,
    senders: from ? [from.address] : [],
    recipients: to ? [to.address] : [],
    asset: toAsset(token, address),
    tx: {
      hash,
      block: { height: level, hash: '', time: timestamp },
      fees: 0n,
      date: timestamp,
      failed: false,
    },
  }
  return [
    ...(from?.address === address ? [{ ...common, type: 'OUT' }] : []),
    ...(to?.address === address ? [{ ...common, type: 'IN' }] : []),
  ]
}

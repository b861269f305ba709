import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { groupBy } from '#core/collections/group-by.ts'
import { getAssetKey } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Asset, ChainOperation } from '#core/model/coin-api.ts'
import { COIN, readAsset, readAssetName, toStroops } from '../assets.ts'
import {
  type EffectRecord,
  effectRecord,
  type OperationRecord,
  type TransactionRecord,
} from '../node/records.ts'

type Change = { asset: Asset; amount: bigint }

/** What the steps of one transaction did to the account, whatever they are called. */
export function toChainOperations(
  address: string,
  steps: OperationRecord[],
  effects: Map<string, unknown[]>,
): ChainOperation[] {
  const [first] = steps
  if (!first) return []
  const moves = steps.flatMap(step => {
    const { type, source_account, transaction_successful } = step
    const isTrust = type === 'change_trust' && source_account === address && transaction_successful
    const movement = describe(step)
    const own = effects.get(step.id) ?? []
    if (own.length === 0 && hasMoved(step, address)) throw new Error('Its effects are missing')
    const found = own.flatMap(one => listChanges(effectRecord.parse(one), step, address))
    return [
      ...(isTrust ? [toTrust(step)] : []),
      ...addUp(found).map(({ asset, amount }): ChainOperation => {
        const isIn = amount > 0n
        const value = isIn ? amount : -amount
        return { ...movement, type: isIn ? 'IN' : 'OUT', value, asset }
      }),
    ]
  })
  // Whatever leaves the account or changes its assets carries the fee already.
  const isFeeCarried = moves.some(({ type, asset }) => type !== 'IN' || asset.type !== 'native')
  if (isFeeCarried || getPayer(first.transaction) !== address) return moves
  return [...moves, { ...describe(first), type: 'FEES', value: 0n, asset: COIN }]
}

const payments = /^(payment|create_account|account_merge|path_payment_.*)$/

/** Such a step always does something to both of its sides. */
const hasMoved = (step: OperationRecord, address: string): boolean =>
  step.transaction_successful &&
  payments.test(step.type) &&
  [step.source_account, step.from, step.to, step.funder, step.account, step.into].includes(address)

const getPayer = ({ fee_account, source_account }: TransactionRecord) =>
  fee_account ?? source_account

function describe(step: OperationRecord): Omit<ChainOperation, 'type' | 'value' | 'asset'> {
  const { id, transaction, transaction_successful, created_at, source_account } = step
  const recipient = step.to_muxed ?? step.to ?? step.into ?? step.account
  const memo = readMemo(transaction)
  const date = new Date(created_at)
  return {
    id,
    senders: [step.from ?? step.funder ?? source_account],
    recipients: recipient ? [recipient] : [],
    tx: {
      hash: transaction.hash,
      block: { height: Number(BigInt(id) >> 32n), hash: '', time: date },
      fees: transaction.fee_charged,
      feesPayer: getPayer(transaction),
      date,
      failed: !transaction_successful,
    },
    details: {
      ...(transaction.source_account_sequence && {
        sequence: transaction.source_account_sequence,
      }),
      ...(memo && { memo }),
    },
  }
}

/** The ledger moves nothing of the asset, so it is named among the details. */
function toTrust(step: OperationRecord): ChainOperation {
  const operation = describe(step)
  const { limit, asset_code } = step
  return {
    ...operation,
    type: toStroops(limit ?? '0') > 0n ? 'OPT_IN' : 'OPT_OUT',
    value: 0n,
    asset: COIN,
    details: { ...operation.details, ...(asset_code && { assetCode: asset_code }) },
  }
}

export function readMemo({ memo_type, memo }: TransactionRecord): string | undefined {
  if (!memo) return undefined
  return memo_type === 'hash' || memo_type === 'return' ? bytesToHex(base64.decode(memo)) : memo
}

function listChanges(effect: EffectRecord, step: OperationRecord, address: string): Change[] {
  switch (effect.type) {
    case 'account_created':
      return [{ asset: COIN, amount: toStroops(effect.starting_balance) }]
    case 'account_credited':
      return [{ asset: readAsset(effect), amount: toStroops(effect.amount) }]
    case 'account_debited':
      return [{ asset: readAsset(effect), amount: -toStroops(effect.amount) }]
    case 'trade':
      return isOwnPath(step, address) ? [] : listTraded(effect)
    case 'liquidity_pool_deposited':
      return listReserves(effect.reserves_deposited, -1n)
    case 'liquidity_pool_withdrew':
      return listReserves(effect.reserves_received, 1n)
    default:
      return []
  }
}

/** Its trades are on the way: what went in and came out is listed beside them. */
const isOwnPath = ({ type, source_account }: OperationRecord, address: string): boolean =>
  type.startsWith('path_payment') && source_account === address

function listTraded(effect: EffectRecord): Change[] {
  const sold = readAsset({
    asset_type: effect.sold_asset_type,
    asset_code: effect.sold_asset_code,
    asset_issuer: effect.sold_asset_issuer,
  })
  const bought = readAsset({
    asset_type: effect.bought_asset_type,
    asset_code: effect.bought_asset_code,
    asset_issuer: effect.bought_asset_issuer,
  })
  return [
    { asset: sold, amount: -toStroops(effect.sold_amount) },
    { asset: bought, amount: toStroops(effect.bought_amount) },
  ]
}

const listReserves = (reserves: EffectRecord['reserves_received'], sign: bigint): Change[] =>
  (reserves ?? []).map(({ asset, amount }) => ({
    asset: readAssetName(asset),
    amount: sign * toStroops(amount),
  }))

/** One change for each asset. */
function addUp(changes: Change[]): Change[] {
  return [...groupBy(changes, ({ asset }) => getAssetKey(asset)).values()].flatMap(same => {
    const amount = same.reduce((sum, change) => sum + change.amount, 0n)
    const [first] = same
    return first && amount !== 0n ? [{ asset: first.asset, amount }] : []
  })
}

import { fromHex } from '@polkadot-api/utils'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import { writeAddress } from '../address.ts'

// As the indexer tells them. Amounts are in the smallest unit, times in seconds.

type Entry = { block_num: number; block_timestamp: number; success: boolean; fee: string }

export type TransferRecord = Entry & {
  /** Empty where the chain has paid by itself. */
  hash: string
  from: string
  to: string
  amount_v2: string
  /** Where it is told, only "balances" moves the chain's coin; others move tokens. */
  module?: string
  event_idx?: number
}

export type ExtrinsicRecord = Entry & {
  extrinsic_hash: string
  extrinsic_index: string
  call_module: string
  call_module_function: string
  /** What was paid in the end, where it is known; `fee` is what the call could have cost. */
  fee_used?: string
}

export type ExtrinsicParameters = { name: string; value: unknown }[]

export type RewardRecord = {
  /** The block, and the event's number in it. */
  event_index: string
  event_id: string
  amount: string
  block_timestamp: number
  validator_stash: string
  extrinsic_hash?: string
  era?: number
}

const asset = { type: 'native' }

export function toTransferOperations(address: string, record: TransferRecord): ChainOperation[] {
  const { from, to, block_num, module, amount_v2, event_idx = 0 } = record
  const isToken = !!module && module.toLowerCase() !== 'balances'
  if (isToken || from === to) return []
  const hash = record.hash || `${block_num}-${event_idx}`
  return [
    {
      id: `${hash}-${event_idx}`,
      type: from === address ? 'OUT' : 'IN',
      senders: [from],
      recipients: [to],
      value: BigInt(amount_v2),
      asset,
      tx: readTransaction(hash, record, from),
    },
  ]
}

const types: Record<string, OperationType> = {
  bond: 'BOND',
  bond_extra: 'BOND',
  rebond: 'BOND',
  unbond: 'UNBOND',
  withdraw_unbonded: 'WITHDRAW_UNBONDED',
  nominate: 'NOMINATE',
  chill: 'CHILL',
  set_controller: 'SET_CONTROLLER',
}

/** What a stake does stays with the account; of all else, the fee is what it cost. */
export function toExtrinsicOperation(
  currencyId: string,
  address: string,
  record: ExtrinsicRecord,
  parameters: ExtrinsicParameters = [],
): ChainOperation {
  const { extrinsic_hash: hash, call_module, call_module_function: method } = record
  const fee = [record.fee_used, record.fee].find(text => Number(text) > 0) ?? '0'
  const type = (call_module === 'staking' && types[method]) || 'FEES'
  const find = (...names: string[]) => parameters.find(({ name }) => names.includes(name))?.value
  const given = find('value', 'max_additional')
  const amount = typeof given === 'string' || typeof given === 'number' ? String(given) : '0'
  const targets = find('targets')
  return {
    id: hash,
    type,
    senders: [address],
    recipients: [],
    value: BigInt(amount),
    asset,
    tx: readTransaction(hash, { ...record, fee }, address),
    details: {
      ...(type !== 'FEES' && { palletMethod: `${call_module}.${method}` }),
      ...(type === 'BOND' && { bondedAmount: amount }),
      ...(type === 'UNBOND' && { unbondedAmount: amount }),
      ...(Array.isArray(targets) && {
        validators: targets.map(target => readTarget(currencyId, target)),
      }),
    },
  }
}

/** An address, or the key behind it. */
function readTarget(currencyId: string, target: string | { Id: string }): string {
  const text = typeof target === 'string' ? target : target.Id
  return /^(0x)?[0-9a-f]{64}$/.test(text) ? writeAddress(currencyId, fromHex(text)) : text
}

export function toRewardOperation(address: string, record: RewardRecord): ChainOperation {
  const { event_index, event_id, amount, validator_stash, extrinsic_hash, era } = record
  const height = Number(event_index.split('-')[0])
  const isSlash = event_id.startsWith('Slash')
  const entry = { ...record, block_num: height, success: true, fee: '0' }
  return {
    id: event_index,
    type: isSlash ? 'SLASH' : 'REWARD_PAYOUT',
    senders: [],
    recipients: isSlash ? [] : [address],
    value: BigInt(amount),
    asset,
    // One transaction pays the rewards of a validator's whole era.
    tx: readTransaction(extrinsic_hash || event_index, entry),
    details: { validatorStash: validator_stash, ...(era !== undefined && { era }) },
  }
}

function readTransaction(
  hash: string,
  { block_num: height, block_timestamp, fee, success }: Entry,
  feesPayer?: string,
): ChainOperation['tx'] {
  const date = new Date(block_timestamp * 1000)
  return {
    hash,
    block: { height, hash: '', time: date },
    fees: BigInt(fee),
    ...(feesPayer && { feesPayer }),
    date,
    failed: !success,
  }
}

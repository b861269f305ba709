import { fromHex } from '@polkadot-api/utils'
import { z } from 'zod'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import { writeAddress } from '../address.ts'

// As the indexer tells them. Amounts are in the smallest unit, times in seconds.

const entry = z.object({
  block_num: z.number(),
  block_timestamp: z.number(),
  success: z.boolean(),
  fee: z.string(),
})
type Entry = z.infer<typeof entry>

export const transferRecord = entry.extend({
  /** Empty where the chain has paid by itself. */
  hash: z.string(),
  from: z.string(),
  to: z.string(),
  amount_v2: z.string(),
  /** Where it is told, only "balances" moves the chain's coin; others move tokens. */
  module: z.string().nullish(),
  event_idx: z.number().nullish(),
})
type TransferRecord = z.infer<typeof transferRecord>

export const extrinsicRecord = entry.extend({
  extrinsic_hash: z.string(),
  extrinsic_index: z.string(),
  call_module: z.string(),
  call_module_function: z.string(),
  /** What was paid in the end, where it is known; `fee` is what the call could have cost. */
  fee_used: z.string().nullish(),
})
export type ExtrinsicRecord = z.infer<typeof extrinsicRecord>

export type ExtrinsicParameters = { name: string; value?: unknown }[]

export const rewardRecord = z.object({
  /** The block, and the event's number in it. */
  event_index: z.string(),
  event_id: z.string(),
  amount: z.string(),
  block_timestamp: z.number(),
  validator_stash: z.string(),
  extrinsic_hash: z.string().nullish(),
  era: z.number().nullish(),
})
type RewardRecord = z.infer<typeof rewardRecord>

const asset = { type: 'native' }

export function toTransferOperations(address: string, record: TransferRecord): ChainOperation[] {
  const { from, to, block_num, module, amount_v2 } = record
  const event_idx = record.event_idx ?? 0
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
      details: { transferAmount: amount_v2 },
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
  const { block_timestamp } = record
  return {
    id: event_index,
    type: isSlash ? 'SLASH' : 'REWARD_PAYOUT',
    senders: isSlash ? [] : [validator_stash],
    recipients: isSlash ? [] : [address],
    value: BigInt(amount),
    asset,
    // One transaction pays the rewards of a validator's whole era.
    tx: readTransaction(extrinsic_hash || event_index, {
      block_num: height,
      block_timestamp,
      success: true,
      fee: '0',
    }),
    details: { validatorStash: validator_stash, ...(typeof era === 'number' && { era }) },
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

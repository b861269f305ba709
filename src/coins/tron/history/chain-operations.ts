import type { ChainOperation } from '#core/model/coin-api.ts'
import { toTronAddress } from '../address.ts'
import { readNodeText } from '../node/ask-node.ts'
import type {
  ContractPaymentRecord,
  ContractValue,
  Receipt,
  TokenTransferRecord,
  TransactionRecord,
} from './node-records.ts'

type Movement = Pick<ChainOperation, 'type' | 'value'> &
  Partial<Pick<ChainOperation, 'asset' | 'recipients' | 'details'>>

/** For what no transfer lacks: of nothing it would tell a wrong amount, or the wrong asset. */
function need<Value>(value: Value | null | undefined): Value {
  if (value === null || value === undefined) throw new Error('The record is not whole')
  return value
}

/** What a transaction did with the account that sent it. Staked coins stay in its balance. */
const contracts: Record<string, (value: ContractValue, receipt: Receipt) => Movement> = {
  TransferContract: ({ amount, to_address }) => ({
    type: 'OUT',
    value: need(amount),
    recipients: listAddresses(to_address),
  }),
  TransferAssetContract: ({ amount, to_address, asset_name }) => ({
    type: 'OUT',
    value: need(amount),
    recipients: listAddresses(to_address),
    asset: { type: 'trc10', assetReference: readNodeText(need(asset_name)) },
  }),
  TriggerSmartContract: ({ call_value, contract_address }) => ({
    type: call_value ? 'OUT' : 'FEES',
    value: call_value ?? 0n,
    recipients: listAddresses(contract_address),
  }),
  FreezeBalanceContract: describeFreeze,
  FreezeBalanceV2Contract: describeFreeze,
  UnfreezeBalanceV2Contract: ({ unfreeze_balance }) => ({
    type: 'UNFREEZE',
    value: 0n,
    details: { unfreezeAmount: String(unfreeze_balance ?? 0) },
  }),
  UnfreezeBalanceContract: (_value, { unfreeze_amount }) => ({
    type: 'LEGACY_UNFREEZE',
    value: 0n,
    details: { unfreezeAmount: String(unfreeze_amount ?? 0) },
  }),
  WithdrawExpireUnfreezeContract: () => ({ type: 'WITHDRAW_EXPIRE_UNFREEZE', value: 0n }),
  UnDelegateResourceContract: ({ balance, receiver_address }) => ({
    type: 'UNDELEGATE_RESOURCE',
    value: 0n,
    details: {
      unDelegatedAmount: String(balance ?? 0),
      receiverAddress: toTronAddress(receiver_address ?? ''),
    },
  }),
  VoteWitnessContract: ({ votes }) => ({
    type: 'VOTE',
    value: 0n,
    details: {
      votes: (votes ?? []).map(({ vote_address, vote_count }) => ({
        address: toTronAddress(vote_address),
        voteCount: vote_count,
      })),
    },
  }),
  WithdrawBalanceContract: (_value, { withdraw_amount }) => ({
    type: 'REWARD',
    value: withdraw_amount ?? 0n,
  }),
}

function describeFreeze({ frozen_balance }: ContractValue): Movement {
  return { type: 'FREEZE', value: 0n, details: { frozenAmount: String(frozen_balance ?? 0) } }
}

/** Only the receipt tells how much these moved. */
export const needsReceipt = ({ raw_data: { contract } }: TransactionRecord): boolean =>
  ['WithdrawBalanceContract', 'UnfreezeBalanceContract'].includes(contract[0]?.type ?? '')

const coin = { type: 'native' }

export function toChainOperations(
  address: string,
  record: TransactionRecord,
  receipt: Receipt = {},
): ChainOperation[] {
  const { txID: hash, raw_data } = record
  const [contract] = raw_data.contract
  if (!contract) return []
  const { type, parameter } = contract
  const owner = toTronAddress(parameter.value.owner_address)
  const movement = contracts[type]?.(parameter.value, receipt) ?? { type: 'FEES', value: 0n }
  const memo = readNodeText(raw_data.data ?? '')
  const { recipients = [], details, asset = coin } = movement
  const own = { type: movement.type, value: movement.value, asset }
  const shared = {
    senders: [owner],
    recipients,
    details: { ...details, ...(memo && { memo }) },
    tx: readTransaction(record, owner),
  }

  const operations: ChainOperation[] = []
  if (recipients.includes(address) && type.startsWith('Transfer')) {
    operations.push({ ...shared, ...own, id: `${hash}-IN`, type: 'IN' })
  }
  if (owner !== address) return operations
  operations.push({ ...shared, ...own, id: `${hash}-${own.type}` })
  const isFeeHeld = own.type !== 'REWARD' && asset.type === 'native'
  if (isFeeHeld) return operations
  return [...operations, { ...shared, id: `${hash}-FEES`, type: 'FEES', value: 0n, asset: coin }]
}

function readTransaction(record: TransactionRecord, feesPayer: string): ChainOperation['tx'] {
  const { txID: hash, blockNumber: height, block_timestamp, ret } = record
  const { contractRet, fee } = ret?.[0] ?? {}
  const date = new Date(block_timestamp)
  return {
    hash,
    block: { height, hash: '', time: date },
    fees: fee ?? 0n,
    feesPayer,
    date,
    failed: (contractRet ?? 'SUCCESS') !== 'SUCCESS',
  }
}

/** What movements of tokens, and those that contracts make, do not tell of their transaction. */
export type Place = Pick<ChainOperation['tx'], 'fees' | 'feesPayer' | 'failed'> & { height: number }

const placeTransaction = (
  hash: string,
  time: number,
  { height, ...known }: Place,
): ChainOperation['tx'] => {
  const date = new Date(time)
  return { ...known, hash, date, block: { height, hash: '', time: date } }
}

/** Most of what contracts do moves no coins, or those of others. */
export const bringsCoins = (
  address: string,
  { to_address, data }: ContractPaymentRecord,
): boolean => toTronAddress(to_address) === address && !!data?.call_value?._ && !data.rejected

/** What a contract has sent to the account. Whatever led to it stands among its other operations. */
export function toContractPayment(record: ContractPaymentRecord, place: Place): ChainOperation {
  const { internal_tx_id: id, tx_id: hash, block_timestamp, data } = record
  const [from = '', to = ''] = [record.from_address, record.to_address].map(toTronAddress)
  const tx = placeTransaction(hash, block_timestamp, { ...place, fees: 0n, feesPayer: from })
  const value = data?.call_value?._ ?? 0n
  return { id, type: 'IN', value, senders: [from], recipients: [to], asset: coin, tx }
}

/** Where a token went. The account's own list of transactions has what it paid for that. */
export function toTokenOperations(
  address: string,
  { transaction_id: hash, token_info, block_timestamp, from, to, value }: TokenTransferRecord,
  place: Place,
): ChainOperation[] {
  const contract = need(token_info?.address)
  const operation = {
    senders: [from],
    recipients: [to],
    value,
    asset: { type: 'trc20', assetReference: contract },
    tx: placeTransaction(hash, block_timestamp, place),
  }
  const id = `${hash}-${contract}`
  return [
    ...(from === address ? [{ ...operation, id: `${id}-OUT`, type: 'OUT' }] : []),
    ...(to === address ? [{ ...operation, id: `${id}-IN`, type: 'IN' }] : []),
  ]
}

const listAddresses = (address: string | null | undefined): string[] =>
  address ? [toTronAddress(address)] : []

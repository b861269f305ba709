import type { ChainOperation } from '#core/model/coin-api.ts'
import { toTronAddress } from '../address.ts'
import { type NodeNumber, readNodeText } from '../node/ask-node.ts'
import type {
  ContractPaymentRecord,
  ContractValue,
  Receipt,
  TokenTransferRecord,
  TransactionRecord,
} from './node-records.ts'

type Movement = Pick<ChainOperation, 'type' | 'value'> &
  Partial<Pick<ChainOperation, 'asset' | 'recipients' | 'details'>>

const amountOf = (value: NodeNumber = 0): bigint => BigInt(value)

/** What a transaction did with the account that sent it. Staked coins stay in its balance. */
const contracts: Record<string, (value: ContractValue, receipt: Receipt) => Movement> = {
  TransferContract: ({ amount, to_address }) => ({
    type: 'OUT',
    value: amountOf(amount),
    recipients: listAddresses(to_address),
  }),
  TransferAssetContract: ({ amount, to_address, asset_name }) => ({
    type: 'OUT',
    value: amountOf(amount),
    recipients: listAddresses(to_address),
    asset: { type: 'trc10', assetReference: readNodeText(asset_name) },
  }),
  TriggerSmartContract: ({ call_value, contract_address }) => ({
    type: amountOf(call_value) > 0n ? 'OUT' : 'FEES',
    value: amountOf(call_value),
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
  UnDelegateResourceContract: ({ balance, receiver_address = '' }) => ({
    type: 'UNDELEGATE_RESOURCE',
    value: 0n,
    details: {
      unDelegatedAmount: String(balance ?? 0),
      receiverAddress: toTronAddress(receiver_address),
    },
  }),
  VoteWitnessContract: ({ votes = [] }) => ({
    type: 'VOTE',
    value: 0n,
    details: {
      votes: votes.map(({ vote_address, vote_count }) => ({
        address: toTronAddress(vote_address),
        voteCount: vote_count,
      })),
    },
  }),
  WithdrawBalanceContract: (_value, { withdraw_amount }) => ({
    type: 'REWARD',
    value: amountOf(withdraw_amount),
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
  const memo = readNodeText(raw_data.data)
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
  const { txID: hash, blockNumber: height, block_timestamp, ret: [result] = [] } = record
  const { contractRet = 'SUCCESS', fee = 0 } = result ?? {}
  const date = new Date(block_timestamp)
  return {
    hash,
    block: { height, hash: '', time: date },
    fees: BigInt(fee),
    feesPayer,
    date,
    failed: contractRet !== 'SUCCESS',
  }
}

/** Most of what contracts do moves no coins, or those of others. */
export const bringsCoins = (
  address: string,
  { to_address, data = {} }: ContractPaymentRecord,
): boolean =>
  toTronAddress(to_address) === address && amountOf(data.call_value?._) > 0n && !data.rejected

/** What a contract has sent to the account. Whatever led to it stands among its other operations. */
export function toContractPayment(record: ContractPaymentRecord, height: number): ChainOperation {
  const { internal_tx_id: id, tx_id: hash, block_timestamp, data } = record
  const [from = '', to = ''] = [record.from_address, record.to_address].map(toTronAddress)
  const value = amountOf(data?.call_value?._)
  const date = new Date(block_timestamp)
  const block = { height, hash: '', time: date }
  const tx = { hash, block, fees: 0n, feesPayer: from, date, failed: false }
  return { id, type: 'IN', value, senders: [from], recipients: [to], asset: coin, tx }
}

/** Where a token went. The account's own list of transactions has what it paid for that. */
export function toTokenOperations(
  address: string,
  record: TokenTransferRecord,
  known: Pick<ChainOperation['tx'], 'fees' | 'feesPayer'> & { height: number },
): ChainOperation[] {
  const { transaction_id: hash, token_info, block_timestamp, from, to, value } = record
  const date = new Date(block_timestamp)
  const { height, fees, feesPayer } = known
  const operation = {
    senders: [from],
    recipients: [to],
    value: BigInt(value),
    asset: { type: 'trc20', assetReference: token_info.address },
    tx: {
      hash,
      block: { height, hash: '', time: date },
      fees,
      ...(feesPayer && { feesPayer }),
      date,
      failed: false,
    },
  }
  const id = `${hash}-${token_info.address}`
  return [
    ...(from === address ? [{ ...operation, id: `${id}-OUT`, type: 'OUT' }] : []),
    ...(to === address ? [{ ...operation, id: `${id}-IN`, type: 'IN' }] : []),
  ]
}

const listAddresses = (address: string | undefined): string[] =>
  address ? [toTronAddress(address)] : []

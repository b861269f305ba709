import { base64 } from '@scure/base'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { TransactionRecord } from '../node/transactions.ts'
import { toTokenAsset } from './balances.ts'

/** What a transaction did for the address. */
export function toChainOperations(record: TransactionRecord, address: string): ChainOperation[] {
  const { txHash: hash, sender, receiver, status, round, timestamp } = record
  if (status === 'pending') return []
  const date = new Date(timestamp * 1000)
  const isSender = sender === address
  const isFailed = status !== 'success'
  const common: ChainOperation = {
    id: hash,
    type: 'FEES',
    senders: [sender],
    recipients: [receiver],
    value: 0n,
    asset: { type: 'native' },
    tx: {
      hash,
      block: { height: round, hash: '', time: date },
      fees: record.fee ?? 0n,
      feesPayer: record.relayer || sender,
      date,
      failed: isFailed,
    },
    ...(isSender && { details: { sequence: record.nonce } }),
  }
  const fees = isSender ? [common] : []
  if (isFailed) return fees
  const moved = isSender ? describeOwn(record, common) : []
  const income = sumIncome(record, address)
  const isExplained = moved.some(({ type }) => type === 'REWARD' || type === 'WITHDRAW')
  return [
    ...moved,
    ...(income > 0n && !isExplained
      ? [{ ...common, type: 'IN', value: income, recipients: [address], details: {} }]
      : []),
    ...listTokenMoves(record, address, common),
    // An entry of its own only where no other one bears it.
    ...fees,
  ]
}

/** Coins that came with the transaction itself, or from the contracts that it called. */
function sumIncome({ sender, receiver, value, operations }: TransactionRecord, address: string) {
  const isPaid = receiver === address && sender !== address
  const paid = (operations ?? []).filter(
    one => one.type === 'egld' && one.receiver === address && one.sender !== address,
  )
  // Some servers list the payment itself, too.
  const others = isPaid ? paid.filter(one => one.sender !== sender) : paid
  return others.reduce((sum, one) => sum + (one.value ?? 0n), isPaid ? value : 0n)
}

/** What is staked stays in the balance. */
function describeOwn(record: TransactionRecord, common: ChainOperation): ChainOperation[] {
  const { sender, receiver, value, action } = record
  const describe = (type: string, amount: bigint): ChainOperation[] => [
    {
      ...common,
      type,
      details: { ...common.details, ...(amount > 0n && { stakedAmount: String(amount) }) },
    },
  ]
  const reward = { ...common, type: 'REWARD', senders: [receiver], recipients: [sender] }
  switch (action?.category === 'stake' ? action.name : 'send') {
    case 'delegate':
      return describe('DELEGATE', value)
    case 'unDelegate':
      return describe('UNDELEGATE', readAmount(record))
    case 'withdraw':
      return describe('WITHDRAW', sumIncome(record, sender))
    case 'claimRewards':
      return [{ ...reward, value: sumIncome(record, sender) }]
    case 'reDelegateRewards':
      return [{ ...reward, value: readRestaked(record) }]
    default:
      return value > 0n && receiver !== sender ? [{ ...common, type: 'OUT', value }] : []
  }
}

const readHexNumber = (hex: string): bigint => (/^[\da-f]+$/i.test(hex) ? BigInt(`0x${hex}`) : 0n)

/** Of "unDelegate@<amount>". */
function readAmount({ data }: TransactionRecord): bigint {
  const [, amount = ''] = data ? new TextDecoder().decode(base64.decode(data)).split('@') : []
  return readHexNumber(amount)
}

/** Rewards that are staked at once never reach the account: only the provider's event tells them. */
function readRestaked({ logs }: TransactionRecord): bigint {
  const event = logs?.events?.find(({ identifier }) => identifier === 'delegate')
  const bytes = base64.decode(event?.topics?.[0] ?? '')
  return bytes.reduce((value, byte) => value * 256n + BigInt(byte), 0n)
}

function listTokenMoves(
  { operations }: TransactionRecord,
  address: string,
  common: ChainOperation,
): ChainOperation[] {
  return (operations ?? []).flatMap(({ type, identifier, sender, receiver, value }) => {
    const isOwn = sender === address || receiver === address
    if (type !== 'esdt' || !identifier || !isOwn || sender === receiver) return []
    return [
      {
        ...common,
        type: sender === address ? 'OUT' : 'IN',
        value: value ?? 0n,
        asset: toTokenAsset(identifier),
        details: {
          ...common.details,
          assetSenders: sender ? [sender] : [],
          assetRecipients: receiver ? [receiver] : [],
          parentSenders: common.senders,
          parentRecipients: common.recipients,
        },
      },
    ]
  })
}

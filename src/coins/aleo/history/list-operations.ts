import type { ChainOperation, Page, PageOptions } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { hasAleoTokens } from '../config.ts'
import { CREDITS } from '../modes.ts'
import {
  getTransaction,
  isAccepted,
  PAGE_SIZE,
  type PublicTransaction,
  readInteger,
  type TransactionDetails,
} from '../node/ask-node.ts'
import { readTransactions } from './token-balances.ts'

/** The public part of the history. What moves between private balances changes only a fee here. */
export async function listPublicOperations(
  currencyId: string,
  address: string,
  { minHeight, cursor = '0' }: PageOptions,
): Promise<Page<ChainOperation>> {
  const offset = Number(cursor)
  const { transactions, hasNext } = await readTransactions(currencyId, address, offset)
  const wanted = transactions.filter(({ block_number }) => block_number >= minHeight)
  const read = async (transaction: PublicTransaction) => {
    const { transaction_id, program_id, sender_address: sender } = transaction
    // Whoever sends private coins to the public balance has no name here, and may be the account itself.
    const isOthers = program_id === CREDITS && sender && sender !== address
    const details = isOthers ? undefined : await getTransaction(currencyId, transaction_id)
    return toOperations(transaction, address, details, hasAleoTokens(currencyId))
  }
  const items = await readRecords('aleo', wanted, read, 4)
  const goesOn = hasNext && wanted.length === transactions.length
  return { items, ...(goesOn && { next: String(offset + PAGE_SIZE) }) }
}

const stakingTypes: Partial<Record<string, string>> = {
  bond_public: 'BOND',
  unbond_public: 'UNBOND',
  claim_unbond_public: 'WITHDRAW_UNBONDED',
}

const takingPublic = ['transfer_public', 'transfer_public_as_signer', 'transfer_public_to_private']
const givingPublic = ['transfer_public', 'transfer_public_as_signer', 'transfer_private_to_public']

/** Nothing where no public coins come or go: only the fee can have been paid. */
function getMove(transaction: PublicTransaction, address: string): string | undefined {
  const { function_id, sender_address, recipient_address } = transaction
  const gives = sender_address === address && takingPublic.includes(function_id)
  const takes = recipient_address === address && givingPublic.includes(function_id)
  if (gives === takes) return undefined
  return gives ? 'OUT' : 'IN'
}

function toOperations(
  transaction: PublicTransaction,
  address: string,
  details: TransactionDetails | undefined,
  withTokens: boolean,
): ChainOperation[] {
  const { transaction_id, transition_id, function_id, program_id, transaction_status } = transaction
  const time = new Date(transaction.block_timestamp * 1000)
  const feesPayer = details && findFeePayer(details)
  const isPayer = feesPayer === address
  const isCoin = program_id === CREDITS
  const move = isCoin || withTokens ? getMove(transaction, address) : undefined
  const stakingType = isCoin ? stakingTypes[function_id] : undefined
  const type = move ?? stakingType ?? (isPayer ? 'FEES' : 'NONE')
  const isStaking = type === stakingType
  const operation: ChainOperation = {
    id: transition_id ?? transaction_id,
    type,
    senders: !isStaking && transaction.sender_address ? [transaction.sender_address] : [],
    recipients: !isStaking && transaction.recipient_address ? [transaction.recipient_address] : [],
    value: type === 'IN' || type === 'OUT' ? (transaction.amount ?? 0n) : 0n,
    // Tokens that nobody knows stay out of the history.
    asset: isCoin || !move ? { type: 'native' } : { type: 'token', assetReference: program_id },
    tx: {
      hash: transaction_id,
      block: { height: transaction.block_number, hash: details?.block_hash ?? '', time },
      fees: (isPayer && details?.fee_value) || 0n,
      ...(feesPayer && { feesPayer }),
      date: time,
      failed: !isAccepted(transaction_status),
    },
    details: {
      functionId: function_id,
      programId: program_id,
      transactionType: getSide(function_id, type),
      ...(isStaking && details && readStake(details, function_id)),
    },
  }
  if (type !== 'IN' || !isPayer) return [operation]
  return [operation, { ...operation, type: 'FEES', value: 0n, asset: { type: 'native' } }]
}

/** Where the other side of the payment lies. */
function getSide(name: string, type: string): 'public' | 'private' {
  const isPrivate =
    name === 'transfer_private' ||
    (type === 'IN' && name.endsWith('to_private')) ||
    (type === 'OUT' && name.startsWith('transfer_private'))
  return isPrivate ? 'private' : 'public'
}

/** The one whose public coins were taken. Sponsors pay for others, and private coins name nobody. */
function findFeePayer({ fee }: TransactionDetails): string | undefined {
  if (fee?.transition.function !== 'fee_public') return undefined
  const texts = fee.transition.outputs.map(({ value }) => value ?? '')
  return texts.map(text => /arguments:\s*\[\s*(aleo1\w+)/.exec(text)?.[1]).find(Boolean)
}

function readStake({ execution }: TransactionDetails, name: string) {
  const call = execution?.transitions.find(one => one.function === name)
  const [first, second, third] = call?.inputs.map(({ value }) => value) ?? []
  if (name === 'bond_public' && first && third) {
    return { validator: first, stakedAmount: String(readInteger(third)) }
  }
  if (name === 'unbond_public' && second) return { stakedAmount: String(readInteger(second)) }
  return {}
}

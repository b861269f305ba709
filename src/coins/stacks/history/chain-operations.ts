import { ClarityType, type ClarityValue, hexToCV } from '@stacks/transactions'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { isPoxContract } from '../address.ts'
import type { IndexerEntry, IndexerTransaction } from '../node/records.ts'
import { bufferMemoToText, hexMemoToText } from './memos.ts'
import type { FindTokenId } from './token-ids.ts'

/** Pays several people at once, each with a memo. */
const SEND_MANY_MEMO_CONTRACT = 'SP3FBR2AGK5H9QBDH3EEN6DF8EK8JY7RX8QJ5SVTE.send-many-memo'

const COIN = { type: 'native' }

type Movement = Pick<ChainOperation, 'type' | 'value'> &
  Partial<Pick<ChainOperation, 'id' | 'senders' | 'recipients' | 'asset' | 'details'>>

/** What a transaction did for the address. */
export async function toChainOperations(
  entry: IndexerEntry,
  address: string,
  findTokenId: FindTokenId,
): Promise<ChainOperation[]> {
  const { tx } = entry
  const date = new Date(tx.burn_block_time * 1000)
  const payer = getFeesPayer(tx)
  const movements = await listMovements(entry, address, payer === address, findTokenId)
  return movements.map(({ details, ...movement }) => ({
    id: `${tx.tx_id}-${movement.type}`,
    senders: [tx.sender_address],
    recipients: [],
    asset: COIN,
    ...movement,
    tx: {
      hash: tx.tx_id,
      block: { height: tx.block_height, hash: tx.block_hash, time: date },
      fees: tx.fee_rate,
      feesPayer: payer,
      date,
      failed: tx.tx_status !== 'success',
    },
    details: { sequence: tx.nonce, ...details },
  }))
}

export const getFeesPayer = (tx: IndexerTransaction): string =>
  (tx.sponsored && tx.sponsor_address) || tx.sender_address

async function listMovements(
  entry: IndexerEntry,
  address: string,
  isPayer: boolean,
  findTokenId: FindTokenId,
): Promise<Movement[]> {
  const { tx, stx_sent, stx_received } = entry
  const { contract_call: call, token_transfer: transfer } = tx
  const isSender = tx.sender_address === address
  if (transfer) return listTransfer(transfer, address, isSender)
  if (call?.function_name === 'send-many' && call.contract_id === SEND_MANY_MEMO_CONTRACT) {
    return listBatch(tx, address, isSender)
  }
  const token = call?.function_name === 'transfer' ? readTokenTransfer(tx, address) : undefined
  const assetReference = token && (await findTokenId(tx))
  const spent = stx_sent - (isPayer ? tx.fee_rate : 0n)
  // A token's own entry bears the fee.
  const isCallShown = (isSender && !token) || spent > 0n
  return [
    ...(token
      ? [{ ...token, asset: { type: 'sip010', assetReference: assetReference ?? '' } }]
      : []),
    ...(isCallShown ? [describeCall(tx, spent)] : []),
    ...(stx_received > 0n
      ? [{ type: 'IN', value: stx_received, recipients: [address] } satisfies Movement]
      : []),
  ]
}

function listTransfer(
  { recipient_address, amount, memo }: NonNullable<IndexerTransaction['token_transfer']>,
  address: string,
  isSender: boolean,
): Movement[] {
  const text = hexMemoToText(memo)
  const movement = {
    value: amount,
    recipients: [recipient_address],
    details: text ? { memo: text } : {},
  }
  return [
    ...(isSender ? [{ ...movement, type: 'OUT' }] : []),
    ...(recipient_address === address ? [{ ...movement, type: 'IN' }] : []),
  ]
}

/** The sum first, then each payment beneath it. */
function listBatch(tx: IndexerTransaction, address: string, isSender: boolean): Movement[] {
  const [list] = readArguments(tx)
  const items = list?.type === ClarityType.List ? list.value : []
  const payments = items.flatMap(item => {
    if (item.type !== ClarityType.Tuple) return []
    const { to, ustx, memo } = item.value
    return [{ to: readPrincipal(to) ?? '', value: readNumber(ustx), memo: bufferMemoToText(memo) }]
  })
  const sum = (parts: typeof payments) => parts.reduce((total, { value }) => total + value, 0n)
  const own = payments.filter(({ to }) => to === address)
  return [
    ...(isSender ? [{ type: 'OUT', value: sum(payments) }] : []),
    ...(isSender
      ? payments.map(({ to, value, memo }, index) => ({
          id: `${tx.tx_id}-OUT-${index}`,
          type: 'OUT',
          value,
          recipients: [to],
          details: { internal: true, contract: 'send-many', ...(memo && { memo }) },
        }))
      : []),
    ...(own.length > 0 ? [{ type: 'IN', value: sum(own), recipients: [address] }] : []),
  ]
}

function readTokenTransfer(tx: IndexerTransaction, address: string): Movement | undefined {
  const [amount, from, to, memo, ...rest] = readArguments(tx)
  const sender = readPrincipal(from)
  const recipient = readPrincipal(to)
  if (!memo || rest.length > 0 || !sender || !recipient) return undefined
  if (sender !== address && recipient !== address) return undefined
  const text = bufferMemoToText(memo)
  return {
    type: sender === address ? 'OUT' : 'IN',
    value: readNumber(amount),
    senders: [sender],
    recipients: [recipient],
    details: { parentSenders: [tx.sender_address], ...(text && { memo: text }) },
  }
}

const stakingTypes: Partial<Record<string, string>> = {
  stake: 'DELEGATE',
  'stake-update': 'DELEGATE',
  unstake: 'UNDELEGATE',
}

/** Staked coins stay in the account. */
function describeCall(tx: IndexerTransaction, value: bigint): Movement {
  const { contract_id = '', function_name = '' } = tx.contract_call ?? {}
  const type = isPoxContract(contract_id) ? stakingTypes[function_name] : undefined
  // What else can be sent, such as a new contract, has no name here.
  if (!type) return { type: tx.contract_call ? 'CONTRACT_CALL' : 'OUT', value }
  const [pool, amount] = readArguments(tx)
  const validatorAddress = readPrincipal(pool)
  return {
    id: `${tx.tx_id}-${function_name}`,
    type,
    value,
    recipients: validatorAddress ? [validatorAddress] : [],
    details: {
      validatorAddress,
      ...(function_name === 'stake' && { stakedAmount: String(readNumber(amount)) }),
    },
  }
}

function readArguments({ contract_call }: IndexerTransaction): ClarityValue[] {
  return (contract_call?.function_args ?? []).map(({ hex }) => hexToCV(hex))
}

const readPrincipal = (value: ClarityValue | undefined): string | undefined =>
  value?.type === ClarityType.PrincipalStandard || value?.type === ClarityType.PrincipalContract
    ? value.value
    : undefined

const readNumber = (value: ClarityValue | undefined): bigint =>
  value?.type === ClarityType.UInt ? BigInt(value.value) : 0n

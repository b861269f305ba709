import { hexToBytes } from '@noble/hashes/utils.js'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { ZcashAccount } from '../account.ts'
import { encodeUnifiedAddress, ReceiverType } from '../address/unified-address.ts'
import { getZcashNetwork, type ZcashNetwork } from '../network.ts'
import {
  isOwnOutput,
  listOutputs,
  type PoolOutput,
  type ZcashPrivateTransaction,
} from '../private-info.ts'

/** What the family's operations carry beside those of Bitcoin. */
export type ZcashOperationExtra = {
  memo?: string
  /** The private balance took part. */
  zcashPrivate?: true
  /** Notes that a pending payment spends. */
  shieldedNullifiers?: string[]
}

/** Each private transaction as it changed the private balance. */
export function listPrivateOperations(account: ZcashAccount): Operation[] {
  const { currency, privateInfo } = account
  const network = getZcashNetwork(currency.id)
  return (privateInfo?.transactions ?? []).map(transaction => {
    const effect = findEffect(transaction, privateInfo?.shieldedAddress ?? undefined, network)
    const memo = listOutputs(transaction).find(output => output.memo)?.memo
    const extra: ZcashOperationExtra = { zcashPrivate: true, ...(memo && { memo }) }
    return {
      ...effect,
      id: encodeOperationId(account.id, transaction.id, effect.type),
      hash: transaction.id,
      accountId: account.id,
      date: new Date(transaction.timestamp * 1000),
      blockHeight: transaction.blockHeight,
      blockHash: transaction.blockHash,
      extra,
    }
  })
}

type Effect = Pick<Operation, 'type' | 'value' | 'fee' | 'senders' | 'recipients'>

function findEffect(
  transaction: ZcashPrivateTransaction,
  ownAddress: string | undefined,
  network: ZcashNetwork,
): Effect {
  const { fee, transparentOut = 0, hasTransparentInputs } = transaction
  const outputs = listOutputs(transaction)
  const own = outputs.filter(isOwnOutput)
  const sent = outputs.filter(output => !isOwnOutput(output))
  const hasChange = own.some(({ transfer_type }) => transfer_type === 'internal')
  const isSender = !hasTransparentInputs && (sent.length > 0 || hasChange || own.length === 0)
  if (isSender) {
    const paid = sumAmounts(sent).plus(transparentOut)
    const type = paid.gt(0) ? typeFor(sent[0] ?? own[0], 'OUT') : 'SHIELDED_TX_INTERNAL'
    const recipients = sent.flatMap(output => findAddress(output, network) ?? [])
    return { type, value: paid.plus(fee), fee, senders: listOf(ownAddress), recipients }
  }
  // What the transparent balance paid others is in its own history.
  if (own.length === 0) {
    const nothing = new BigNumber(0)
    const recipients = sent.flatMap(output => findAddress(output, network) ?? [])
    return { type: 'SHIELDED_TX_INTERNAL', value: nothing, fee: nothing, senders: [], recipients }
  }
  const recipients = listOf(ownAddress)
  return { type: typeFor(own[0], 'IN'), value: sumAmounts(own), fee, senders: [], recipients }
}

const listOf = (address: string | undefined) => (address ? [address] : [])

const sumAmounts = (outputs: PoolOutput[]) =>
  BigNumber.sum(0, ...outputs.map(({ amount }) => amount))

const typeNames = { sapling: 'SAPLING', orchard: 'ORCHARD', ironwood: 'IRONWOOD' } as const

const typeFor = (output: PoolOutput | undefined, direction: 'IN' | 'OUT'): OperationType =>
  `SHIELDED_TX_${typeNames[output?.pool ?? 'ironwood']}_${direction}`

/** The library only gives the receiver itself. */
function findAddress({ pool, recipient }: PoolOutput, network: ZcashNetwork): string | undefined {
  if (!recipient || pool === 'sapling') return undefined
  const receiver = { type: ReceiverType.ORCHARD, data: hexToBytes(recipient) }
  return encodeUnifiedAddress([receiver], network)
}

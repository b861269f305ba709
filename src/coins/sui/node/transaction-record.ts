import { GrpcTypes } from '@mysten/sui/grpc'
import { normalizeSuiAddress } from '@mysten/sui/utils'
import { shortenTypeTagAddresses } from './type-tags.ts'

export type SuiBalanceChange = { address: string; coinType: string; amount: bigint }

type Timestamp = { seconds: bigint; nanos: number }

/** A transaction that the chain has executed. */
export type SuiTransactionRecord = {
  digest: string
  sender: string
  /** Who paid for it. */
  gasOwner: string
  /** Below zero where it freed more storage than it took. */
  fee: bigint
  failure?: string
  /** Of what the chain does by itself, as "ChangeEpoch". */
  systemName?: string
  /** As in "0x3::sui_system::request_add_stake". */
  moveCalls: string[]
  balanceChanges: SuiBalanceChange[]
  events: { type: string; parsedJson: unknown }[]
  date: Date
  checkpoint: number
}

/** Of these parts of an executed transaction a record is made. */
export const recordPaths = [
  'digest',
  'transaction.sender',
  'transaction.kind',
  'transaction.gas_payment',
  'effects.status',
  'effects.gas_used',
  'effects.changed_objects',
  'events',
  'balance_changes',
  'timestamp',
  'checkpoint',
]

export function normalizeGrpcTransaction(
  executed: GrpcTypes.ExecutedTransaction,
): SuiTransactionRecord {
  const { digest = '', transaction, effects, events, timestamp, checkpoint = 0n } = executed
  const { sender = '', gasPayment, kind } = transaction ?? {}
  const { computationCost = 0n, storageCost = 0n, storageRebate = 0n } = effects?.gasUsed ?? {}
  const { data } = kind ?? {}
  const isByUser = data?.oneofKind === 'programmableTransaction'
  const commands = isByUser ? data.programmableTransaction.commands : []
  return {
    digest,
    sender,
    gasOwner: gasPayment?.owner ?? sender,
    fee: computationCost + storageCost - storageRebate,
    ...(!effects?.status?.success && { failure: failureText(effects?.status?.error) }),
    ...(!isByUser && { systemName: nameSystemTransaction(data?.oneofKind) }),
    moveCalls: commands.flatMap(({ command }) => {
      if (command.oneofKind !== 'moveCall') return []
      const { package: address = '', module, function: name } = command.moveCall
      return [shortenTypeTagAddresses(`${address}::${module}::${name}`)]
    }),
    balanceChanges: effectiveBalanceChanges(executed),
    events: (events?.events ?? []).map(event => ({
      type: shortenTypeTagAddresses(event.eventType ?? ''),
      parsedJson: (GrpcTypes.Event.toJson(event) as { json?: unknown }).json,
    })),
    date: toDate(timestamp),
    checkpoint: Number(checkpoint),
  }
}

const nameSystemTransaction = (kind = 'systemTransaction'): string =>
  kind.replace(/^./, letter => letter.toUpperCase())

export const toDate = ({ seconds, nanos }: Timestamp = { seconds: 0n, nanos: 0 }): Date =>
  new Date(Number(seconds) * 1000 + Math.floor(nanos / 1e6))

function failureText(error: GrpcTypes.ExecutionError | undefined): string {
  const kind = GrpcTypes.ExecutionError_ExecutionErrorKind[error?.kind ?? 0] ?? ''
  return (
    error?.description ||
    (error?.kind && kind.toLowerCase().replace(/_+/g, ' ').trim()) ||
    'transaction execution failed'
  )
}

/** Funds outside coin objects move by events of their own, which not every node counts. */
export function effectiveBalanceChanges({
  balanceChanges,
  effects,
}: Pick<GrpcTypes.ExecutedTransaction, 'balanceChanges' | 'effects'>): SuiBalanceChange[] {
  const listed = balanceChanges.flatMap(({ address, coinType, amount }) =>
    address && coinType && amount
      ? [
          {
            address: normalizeSuiAddress(address),
            coinType: shortenTypeTagAddresses(coinType),
            amount: BigInt(amount),
          },
        ]
      : [],
  )
  const moved = (effects?.changedObjects ?? []).flatMap(({ accumulatorWrite }) => {
    const { address, accumulatorType, operation, integerValue } = accumulatorWrite ?? {}
    if (!address || !accumulatorType || integerValue === undefined) return []
    const { MERGE, SPLIT } = GrpcTypes.AccumulatorWrite_AccumulatorOperation
    if (operation !== MERGE && operation !== SPLIT) return []
    const tag = shortenTypeTagAddresses(accumulatorType)
    return [
      {
        address: normalizeSuiAddress(address),
        coinType: /^0x2::balance::Balance<(.+)>$/.exec(tag)?.[1] ?? tag,
        amount: operation === MERGE ? integerValue : -integerValue,
      },
    ]
  })
  const isListed = ({ address, coinType }: SuiBalanceChange) =>
    listed.some(change => change.address === address && change.coinType === coinType)
  return [...listed, ...moved.filter(change => !isListed(change))]
}

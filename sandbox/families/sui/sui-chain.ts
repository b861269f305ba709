import { GrpcTypes } from '@mysten/sui/grpc'
import { TransactionDataBuilder } from '@mysten/sui/transactions'
import { toBase58 } from '@mysten/sui/utils'
import { verifyTransactionSignature } from '@mysten/sui/verify'
import { hashOf } from '../../services/hash.ts'
import { Holdings, SUI, type Thing } from './holdings.ts'
import { readTransaction } from './read-transaction.ts'
import { type Gas, type Outcome, runTransaction } from './run-transaction.ts'
import type { SuiEvent } from './stage.ts'

export type Executed = GrpcTypes.ExecutedTransaction
export type Checkpoint = { height: number; digest: string; time: Date; transactions: Executed[] }

/** Milliseconds after which a question finds a new checkpoint. */
const CHECKPOINT_TIME = 4000
const faucet = `0x${hashOf('faucet')}`
const digestOf = (text: string) => toBase58(Buffer.from(hashOf(text), 'hex'))

/** Checks what it takes, and lists it from the next checkpoint on. */
export function createSuiChain() {
  const checkpoints: Checkpoint[] = []
  let holdings = new Holdings()
  let waiting: Executed[] = []
  let epoch = 1000n

  const close = () => {
    const height = checkpoints.length + 1
    const time = new Date()
    checkpoints.push({
      height,
      digest: digestOf(`checkpoint ${height}`),
      time,
      transactions: waiting.map(one => ({
        ...one,
        checkpoint: BigInt(height),
        timestamp: toTimestamp(time),
      })),
    })
    waiting = []
  }

  const listTransactions = () => checkpoints.flatMap(({ transactions }) => transactions)

  const findTransaction = (digest?: string) =>
    [...listTransactions(), ...waiting].find(one => one.digest === digest)

  const accept = (executed: Executed, after: Holdings): Executed => {
    holdings = after
    waiting.push(executed)
    return executed
  }

  const run = (bytes: Uint8Array) => {
    const data = readTransaction(bytes)
    const outcome = runTransaction(data, holdings, epoch)
    const digest = TransactionDataBuilder.getDigestFromBytes(bytes)
    const executed = describe({ ...outcome, digest, before: holdings, sender: data.sender ?? '' })
    const commands = data.commands.flatMap(({ MoveCall }): GrpcTypes.Command[] =>
      MoveCall
        ? [{ command: { oneofKind: 'moveCall', moveCall: { ...MoveCall, arguments: [] } } }]
        : [],
    )
    const programmableTransaction = { inputs: [], commands }
    const kind = {
      data: { oneofKind: 'programmableTransaction', programmableTransaction },
    } as const
    return { outcome, executed: { ...executed, transaction: { ...executed.transaction, kind } } }
  }

  return {
    close,
    getEpoch: () => epoch,
    startEpoch: () => void epoch++,
    getHoldings: () => holdings,
    getCheckpoint: (height = checkpoints.length) => checkpoints[height - 1],
    listTransactions,
    findTransaction,

    keepTime(): void {
      if (Date.now() - Number(checkpoints.at(-1)?.time ?? 0) > CHECKPOINT_TIME) close()
    },

    simulate: (bytes: Uint8Array): Executed => run(bytes).executed,

    async execute(bytes: Uint8Array, signature: string): Promise<Executed> {
      const { sender } = readTransaction(bytes)
      await verifyTransactionSignature(bytes, signature, { address: sender ?? '' })
      const digest = TransactionDataBuilder.getDigestFromBytes(bytes)
      const known = findTransaction(digest)
      if (known) return known
      const { outcome, executed } = run(bytes)
      return accept(executed, outcome.holdings)
    },

    /** From somebody else: as an object, or as funds outside of any. */
    pay(owner: string, thing: Thing, isFunds = false): void {
      const after = holdings.clone()
      if (isFunds) after.changeFunds(owner, thing.type, thing.value)
      else after.put(owner, thing)
      const gas = { computationCost: 0n, storageCost: 0n, storageRebate: 0n }
      const digest = digestOf(`payment ${waiting.length} ${checkpoints.length}`)
      const outcome = { holdings: after, gas, events: [], digest, before: holdings, sender: faucet }
      accept(describe(outcome), after)
    },
  }
}

export type SuiChain = ReturnType<typeof createSuiChain>

type Described = Outcome & { digest: string; before: Holdings; sender: string }

function describe({ digest, sender, gas, events, before, holdings }: Described): Executed {
  const old = before.sumUp()
  const balanceChanges = [...holdings.sumUp()]
    .map(([key, value]) => [key, value - (old.get(key) ?? 0n)] as const)
    .concat(
      [...old].filter(([key]) => !holdings.sumUp().has(key)).map(([key, value]) => [key, -value]),
    )
    .filter(([, amount]) => amount !== 0n)
    .map(([key, amount]) => {
      const [address = '', coinType = SUI] = key.split(' ')
      return { address, coinType, amount: String(amount) }
    })
  return GrpcTypes.ExecutedTransaction.create({
    digest,
    transaction: { digest, sender, gasPayment: { owner: sender, objects: [] } },
    effects: toEffects(digest, gas),
    events: { events: events.map(toEvent) },
    balanceChanges,
  })
}

const toEffects = (transactionDigest: string, gasUsed: Gas) =>
  GrpcTypes.TransactionEffects.create({ transactionDigest, gasUsed, status: { success: true } })

const toEvent = ({ type, json }: SuiEvent) =>
  GrpcTypes.Event.fromJson({ eventType: `0x${'3'.padStart(64, '0')}::validator::${type}`, json })

export const toTimestamp = (time: Date) => ({
  seconds: BigInt(Math.floor(Number(time) / 1000)),
  nanos: (Number(time) % 1000) * 1e6,
})

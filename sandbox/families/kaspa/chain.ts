import { schnorr } from '@noble/curves/secp256k1.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import type { SubmissionForm } from '#coins/kaspa/device-transaction.ts'
import { getTransactionId } from '#coins/kaspa/transaction/transaction-id.ts'
import { hashOf } from '../../services/hash.ts'
import { type ChainOutput, hashForSignature } from './signature-hash.ts'

type Place = { transactionId: string; index: number }
export type Coin = ChainOutput & Place & { blockDaaScore: number; isCoinbase: boolean }
export type Payment = {
  id: string
  inputs: Coin[]
  outputs: ChainOutput[]
  receivedAt: number
  /** In hexadecimal. */
  payload: string
  isCoinbase?: boolean
  block?: Block
}
export type Block = { height: number; hash: string; time: number; payments: Payment[] }

/** Milliseconds. */
const BLOCK_TIME = 1000
const LARGEST_MASS = 100_000
const STORAGE_COST = 10n ** 12n
export const SUBNETWORK = '00'.repeat(20)

const keyOf = ({ transactionId, index }: Place) => `${transactionId}:${index}`

/** A chain of single coins. It takes what the real one would, and says why it refuses the rest. */
export function createKaspaChain() {
  const blocks: Block[] = []
  const coins = new Map<string, Coin>()
  const payments: Payment[] = []

  function close(): void {
    const height = blocks.length + 1
    const waiting = payments.filter(({ block }) => !block)
    const block = { height, hash: hashOf(`kaspa ${height}`), time: Date.now(), payments: waiting }
    blocks.push(block)
    for (const payment of waiting) {
      payment.block = block
      for (const input of payment.inputs) coins.delete(keyOf(input))
      payment.outputs.forEach((output, index) => {
        const { id: transactionId, isCoinbase = false } = payment
        const coin = { ...output, transactionId, index, blockDaaScore: height, isCoinbase }
        coins.set(keyOf(coin), coin)
      })
    }
  }

  return {
    close,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      const isOverdue = ({ block, receivedAt }: Payment) =>
        !block && Date.now() - receivedAt > BLOCK_TIME
      if (payments.some(isOverdue)) close()
    },
    listBlocks: (): readonly Block[] => blocks,
    listCoins: (script: string): Coin[] => [...coins.values()].filter(one => one.script === script),
    /** Newest first. */
    listPayments: (script: string): Payment[] =>
      payments
        .filter(({ inputs, outputs }) => [...inputs, ...outputs].some(one => one.script === script))
        .reverse(),
    findPayment: (id: string) => payments.find(payment => payment.id === id),

    /** New coins. Those that miners get have to wait. */
    mint(script: string, amount: bigint, isCoinbase = false): void {
      const payload = hashOf(`mint ${payments.length}`)
      const outputs = [
        { amount: Number(amount), scriptPublicKey: { version: 0, scriptPublicKey: script } },
      ]
      const common = { version: 0, inputs: [], lockTime: 0, subnetworkId: SUBNETWORK }
      const id = getTransactionId({ transaction: { ...common, outputs, payload } })
      const receivedAt = Date.now()
      payments.push({
        id,
        inputs: [],
        outputs: [{ script, amount }],
        receivedAt,
        payload,
        isCoinbase,
      })
      close()
    },

    /** The newest block gives way to another one, without the payments that it had. */
    reorganise(): void {
      const lost = blocks.pop()
      const isLost = ({ block }: Payment) => block === lost
      for (const payment of payments.filter(isLost)) {
        for (const index of payment.outputs.keys())
          coins.delete(keyOf({ transactionId: payment.id, index }))
        for (const input of payment.inputs) coins.set(keyOf(input), input)
      }
      payments.splice(0, payments.length, ...payments.filter(one => !isLost(one)))
      close()
    },

    accept(form: SubmissionForm): string {
      const id = getTransactionId(form)
      if (payments.some(payment => payment.id === id)) throw new Error('already in the mempool')
      const { transaction } = form
      const outputs = transaction.outputs.map(({ amount, scriptPublicKey }) => ({
        amount: BigInt(amount),
        script: scriptPublicKey.scriptPublicKey,
      }))
      const taken = new Set(
        payments.filter(({ block }) => !block).flatMap(({ inputs }) => inputs.map(keyOf)),
      )
      const inputs = transaction.inputs.map(({ previousOutpoint }) => {
        const coin = coins.get(keyOf(previousOutpoint))
        if (!coin || taken.has(keyOf(coin))) throw new Error('the output is spent or unknown')
        taken.add(keyOf(coin))
        return coin
      })
      checkSignatures(form, inputs, outputs)
      checkMass(inputs, outputs)
      payments.push({ id, inputs, outputs, receivedAt: Date.now(), payload: '' })
      return id
    },
  }
}

export type KaspaChain = ReturnType<typeof createKaspaChain>

function checkSignatures({ transaction }: SubmissionForm, inputs: Coin[], outputs: ChainOutput[]) {
  for (const [index, coin] of inputs.entries()) {
    const [, signature] =
      /^41(.{128})01$/.exec(transaction.inputs[index]?.signatureScript ?? '') ?? []
    const hash = hashForSignature({ inputs, outputs }, index, coin)
    const publicKey = hexToBytes(coin.script.slice(2, -2))
    if (!signature || !schnorr.verify(hexToBytes(signature), hash, publicKey)) {
      throw new Error(`the signature of input ${index} is false`)
    }
  }
}

function checkMass(inputs: Coin[], outputs: ChainOutput[]): void {
  const sum = (parts: ChainOutput[]) => parts.reduce((total, { amount }) => total + amount, 0n)
  const fee = sum(inputs) - sum(outputs)
  // Each byte counts once, each of a lock ten times more, and each signature a thousand.
  const locks = outputs.map(({ script }) => script.length / 2)
  const mass = locks.reduce((total, length) => total + 18 + length + 10 * (2 + length), 94)
  const leastFee = BigInt(mass + inputs.length * (118 + 1000))
  if (fee < leastFee) throw new Error(`the fee is ${fee}, but must be ${leastFee} at least`)

  const storage = (parts: ChainOutput[]) =>
    parts.reduce((total, { amount }) => total + STORAGE_COST / amount, 0n)
  const isSmall =
    outputs.length === 1 || inputs.length === 1 || inputs.length + outputs.length === 4
  const count = BigInt(inputs.length)
  const saved = isSmall ? storage(inputs) : count * (STORAGE_COST / (sum(inputs) / count))
  if (storage(outputs) - saved > LARGEST_MASS) throw new Error('an output is too small')
}

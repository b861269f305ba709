import { bech32m } from '@scure/base'
import { hashOf } from '../../services/hash.ts'
import { type Authorization, CREDITS, type Message, type Transition } from './library.ts'
import { TOKEN } from './token-program.ts'

export const BLOCK_TIME = 3000
/** In blocks. */
const UNBONDING_TIME = 360
export const SMALLEST_STAKE = 10_000_000_000n

/** Pays the fees of those who bring no fee of their own. */
export const sponsor = 'aleo1qqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqqq3ljyzc'
const SPONSORED_FEE = 34_060n

export type ChainTransaction = {
  id: string
  height: number
  /** In milliseconds. */
  time: number
  sender: string
  recipient?: string
  /** Of public coins or tokens, or of those that become public or private. */
  amount?: bigint
  execution: { transitions: Transition[] }
  /** Sponsored fees have no transitions here. */
  fee: { payer: string; amount: bigint; transitions?: Transition[] }
}

type Bond = { validator: string; microcredits: bigint }
type Unbonding = { microcredits: bigint; height: number }

export class RejectedTransaction extends Error {}

const readAmount = (text = ''): bigint => BigInt(text.replace(/u\d+.*/, ''))
const writeAmount = (amount: bigint | undefined, type: string): string | null =>
  amount === undefined ? null : `${amount}${type}`

/** The public side of the chain's own program and of a token's, and the list of all that has happened. */
export function createAleoChain(validators: { address: string; isOpen: boolean }[]) {
  let startedAt = Date.now()
  let latest = 1000
  const transactions: ChainTransaction[] = []
  const state = {
    account: new Map<string, bigint>(),
    tokens: new Map<string, bigint>(),
    bonded: new Map<string, Bond>(),
    unbonding: new Map<string, Unbonding>(),
    /** Who gets a stake back. */
    withdraw: new Map<string, string>(),
  }
  const { account, tokens, bonded, unbonding, withdraw } = state
  /** As it was before the block that collects transactions now. */
  let before = { height: 0, state }

  /** Blocks come by themselves, and never go back with a test's clock. */
  const getHeight = (): number => {
    latest = Math.max(latest, 1000 + Math.floor((Date.now() - startedAt) / BLOCK_TIME))
    return latest
  }
  const getConfirmed = () => (getHeight() < before.height ? before.state : state)
  const demand = (isGiven: boolean, rule: string) => {
    if (!isGiven) throw new RejectedTransaction(rule)
  }
  const change = (address: string, amount: bigint, program = CREDITS) => {
    const balances = program === TOKEN ? tokens : account
    const next = (balances.get(address) ?? 0n) + amount
    demand(next >= 0n, 'Integer underflow')
    balances.set(address, next)
  }

  type Effect = Pick<ChainTransaction, 'recipient' | 'amount'>
  type Run = (signer: string, inputs: string[], program: string) => Effect
  const effects: Record<string, Run> = {
    transfer_public(signer, [recipient = '', sum], program) {
      const amount = readAmount(sum)
      change(signer, -amount, program)
      change(recipient, amount, program)
      return { recipient, amount }
    },
    transfer_public_to_private(signer, [, sum], program) {
      const amount = readAmount(sum)
      change(signer, -amount, program)
      return { amount }
    },
    transfer_private_to_public(_signer, [, recipient = '', sum], program) {
      const amount = readAmount(sum)
      change(recipient, amount, program)
      return { recipient, amount }
    },
    transfer_private: () => ({}),
    bond_public(signer, [validator = '', withdrawal = '', sum]) {
      const amount = readAmount(sum)
      const before = bonded.get(signer)
      const { isOpen } = validators.find(({ address }) => address === validator) ?? {}
      demand((withdraw.get(signer) ?? withdrawal) === withdrawal, 'another withdrawal address')
      demand(!!before || isOpen === true, 'the validator is closed')
      demand(!before || before.validator === validator, 'bonded to another validator')
      const microcredits = (before?.microcredits ?? 0n) + amount
      demand(microcredits >= SMALLEST_STAKE, 'less than 10,000 credits')
      change(signer, -amount)
      bonded.set(signer, { validator, microcredits })
      withdraw.set(signer, withdrawal)
      return {}
    },
    unbond_public(signer, [staker = '', sum]) {
      const bond = bonded.get(staker)
      if (!bond) throw new RejectedTransaction('nothing is bonded')
      demand(withdraw.get(staker) === signer, 'another withdrawal address')
      const rest = bond.microcredits - readAmount(sum)
      demand(rest >= 0n, 'Integer underflow')
      const taken = rest < SMALLEST_STAKE ? bond.microcredits : readAmount(sum)
      if (taken === bond.microcredits) bonded.delete(staker)
      else bonded.set(staker, { ...bond, microcredits: rest })
      const before = unbonding.get(staker)?.microcredits ?? 0n
      unbonding.set(staker, { microcredits: before + taken, height: getHeight() + UNBONDING_TIME })
      return {}
    },
    claim_unbond_public(_signer, [staker = '']) {
      const waiting = unbonding.get(staker)
      if (!waiting) throw new RejectedTransaction('nothing is on its way back')
      demand(getHeight() >= waiting.height, 'it is too early')
      unbonding.delete(staker)
      change(withdraw.get(staker) ?? staker, waiting.microcredits)
      if (!bonded.has(staker)) withdraw.delete(staker)
      return {}
    },
  }

  function runAll(calls: Message[]): Effect {
    const all = calls.map(call => effects[call.function]?.(call.signer, call.inputs, call.program))
    const amount = all.reduce((sum, one) => sum + (one?.amount ?? 0n), 0n)
    return { ...all[0], ...(all[0]?.amount !== undefined && { amount }) }
  }

  const isKnown = (test: (transition: Transition) => boolean) =>
    transactions.some(({ execution }) => execution.transitions.some(test))

  return {
    getHeight,
    /** Those between payments are as old as the clock says. */
    timeOf: (height: number): number =>
      transactions.find(one => one.height === height)?.time ??
      startedAt + (height - 1000) * BLOCK_TIME,
    /** Out of nothing, before the chain begins. */
    mint: change,
    /** Ends the block before its time. */
    close: () => {
      startedAt -= BLOCK_TIME
    },

    mappings: {
      account: (address: string) => writeAmount(getConfirmed().account.get(address), 'u64'),
      tokens: (address: string) => writeAmount(getConfirmed().tokens.get(address), 'u128'),
      bonded: (address: string) => {
        const bond = getConfirmed().bonded.get(address)
        if (!bond) return null
        return `{\n  validator: ${bond.validator},\n  microcredits: ${bond.microcredits}u64\n}`
      },
      withdraw: (address: string) => getConfirmed().withdraw.get(address) ?? null,
      unbonding: (address: string) => {
        const rest = getConfirmed().unbonding.get(address)
        return rest
          ? `{\n  microcredits: ${rest.microcredits}u64,\n  height: ${rest.height}u32\n}`
          : null
      },
    },

    /** Waits for the next block. Whatever a program refuses never gets there. */
    submit({ requests, transitions }: Authorization, fee?: Authorization): string {
      // The first of several only holds the others together.
      const calls = requests.slice(requests.length > 1 ? 1 : 0)
      const [request] = calls
      if (!request || calls.some(call => !effects[call.function])) {
        throw new RejectedTransaction('no function of this program')
      }
      const allTransitions = [...transitions, ...(fee?.transitions ?? [])]
      const spends = new Set(
        allTransitions.flatMap(({ inputs }) => inputs.flatMap(({ tag }) => tag ?? [])),
      )
      demand(!isKnown(({ id }) => transitions.some(one => one.id === id)), 'it is known already')
      demand(!isKnown(one => one.inputs.some(({ tag }) => tag && spends.has(tag))), 'spent already')
      const height = getHeight() + 1
      if (before.height !== height) before = { height, state: structuredClone(state) }
      const [paid] = fee?.requests ?? []
      const isPaidPrivately = paid?.function === 'fee_private'
      const payer = isPaidPrivately ? undefined : paid?.signer
      const amount = paid ? readAmount(paid.inputs[isPaidPrivately ? 1 : 0]) : SPONSORED_FEE
      if (payer) change(payer, -amount)
      const id = bech32m.encode(
        'at',
        bech32m.toWords(Buffer.from(hashOf(transitions[0]?.id ?? ''), 'hex')),
      )
      transactions.push({
        id,
        height,
        time: Date.now(),
        sender: request.signer,
        ...runAll(calls),
        execution: { transitions },
        fee: {
          amount,
          payer: payer ?? sponsor,
          ...(isPaidPrivately && { transitions: fee?.transitions }),
        },
      })
      return id
    },

    /** Newest first. */
    list: (address: string) =>
      transactions
        .filter(({ height }) => height <= getHeight())
        .filter(one => [getPublicSender(one), one.recipient, one.fee.payer].includes(address))
        .reverse(),
    listWaiting: () => transactions.filter(({ height }) => height > getHeight()),
    listConfirmed: () => transactions.filter(({ height }) => height <= getHeight()),
  }
}

export type AleoChain = ReturnType<typeof createAleoChain>

export const programOf = ({ execution }: ChainTransaction) => ({
  program_id: execution.transitions[0]?.program ?? CREDITS,
  function_id: execution.transitions[0]?.function ?? '',
})

/** Private coins do not tell who sends them. */
export function getPublicSender({ sender, execution }: ChainTransaction): string | undefined {
  const isHidden = execution.transitions[0]?.function.startsWith('transfer_private')
  return isHidden ? undefined : sender
}

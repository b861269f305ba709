import {
  type Address,
  getBase58Decoder,
  getCompiledTransactionMessageDecoder,
  type Transaction,
} from '@solana/kit'
import { Clock, FailedTransactionMetadata, LiteSVM, type TransactionMetadata } from 'litesvm'
import { readToken } from './read-account.ts'
import { explainInstruction } from './read-instruction.ts'

/** Milliseconds. */
const SLOT_TIME = 400
/** For so long a transaction with a blockhash can still be sent. */
const BLOCKHASH_LIFE = 60_000
const FIRST_SLOT = 400_000_000
/** Many slots bring no block. */
const SLOTS_WITHOUT_BLOCK = 22_000_000
const EPOCH = 925

export type ChainEntry = { signature: string; slot: number; blockTime: number; accounts: Address[] }
export type SolanaMachine = ReturnType<typeof createMachine>

/** The chain's own virtual machine, with its clock and memory. */
export function createMachine() {
  const svm = new LiteSVM().withBlockhashCheck(false)
  const startedAt = Date.now()
  const blockhashes = new Map<string, number>()
  const entries: (ChainEntry & { answer: object })[] = []

  const getSlot = () => FIRST_SLOT + Math.floor((Date.now() - startedAt) / SLOT_TIME)
  const setTime = (epoch = EPOCH) => {
    const now = BigInt(Math.floor(Date.now() / 1000))
    svm.setClock(new Clock(BigInt(getSlot()), now, BigInt(epoch), BigInt(epoch + 1), now))
  }
  setTime()
  const keepTime = () => setTime(Number(svm.getClock().epoch))

  const isExpired = (blockhash: string) =>
    Date.now() - (blockhashes.get(blockhash) ?? 0) > BLOCKHASH_LIFE

  /** Why the chain refuses it, as nodes write it. */
  const simulate = (transaction: Transaction): object | string | null => {
    const { lifetimeToken } = readMessage(transaction)
    if (isExpired(lifetimeToken)) return 'BlockhashNotFound'
    const result = svm.simulateTransaction(transaction)
    return result instanceof FailedTransactionMetadata ? describeFailure(result) : null
  }

  return {
    svm,
    getSlot,
    getEpoch: () => Number(svm.getClock().epoch),
    setEpoch: (epoch: number) => setTime(epoch),
    keepTime,
    getBlockHeight: () => getSlot() - SLOTS_WITHOUT_BLOCK,
    entries,
    simulate,

    getBlockhash(): string {
      svm.expireBlockhash()
      const blockhash = svm.latestBlockhash()
      blockhashes.set(blockhash, Date.now())
      return blockhash
    },

    /** Only what `simulate` finds nothing wrong with. */
    execute(transaction: Transaction): string {
      keepTime()
      const accounts = readMessage(transaction).staticAccounts
      const before = accounts.map(account => readHolding(svm, account))
      const result = svm.sendTransaction(transaction)
      if (result instanceof FailedTransactionMetadata) throw new Error(result.toString())
      const after = accounts.map(account => readHolding(svm, account))
      const signature = getBase58Decoder().decode(result.signature())
      const entry = { signature, slot: getSlot(), blockTime: Math.floor(Date.now() / 1000) }
      const answer = describeTransaction(transaction, result, { before, after })
      entries.unshift({
        ...entry,
        accounts,
        answer: { slot: entry.slot, blockTime: entry.blockTime, ...answer },
      })
      return signature
    },
  }
}

function readMessage({ messageBytes }: Transaction) {
  const message = getCompiledTransactionMessageDecoder().decode(messageBytes)
  if (message.version === 1) throw new Error('The sandbox knows no messages of version 1')
  return message
}

/** For instance "InstructionError(0, Custom(1))". */
function describeFailure(failure: FailedTransactionMetadata): object | string {
  const match = /err: (\w+)(?:\((\d+), (\w+)(?:\((\d+)\))?\))?/.exec(failure.toString())
  const [, name = 'Unknown', index, detail, code] = match ?? []
  if (name !== 'InstructionError') return /Rent/.test(name) ? { [name]: {} } : name
  return {
    [name]: [Number(index), code === undefined ? detail : { [String(detail)]: Number(code) }],
  }
}

type Holding = { lamports: number; token?: { mint: string; owner: string; amount: string } }

function readHolding(svm: LiteSVM, account: Address): Holding {
  const found = svm.getAccount(account)
  if (!found.exists) return { lamports: 0 }
  const token = readToken(found)
  return { lamports: Number(found.lamports), ...(token && { token }) }
}

/** Of one signature. */
const FEE = 5000

function describeTransaction(
  transaction: Transaction,
  result: TransactionMetadata,
  { before, after }: { before: Holding[]; after: Holding[] },
) {
  const { staticAccounts, instructions } = readMessage(transaction)
  const at = (index: number) => staticAccounts[index] as Address
  const outer = instructions.map(({ programAddressIndex, accountIndices = [], data = [] }) =>
    explainInstruction({
      program: at(programAddressIndex),
      accounts: accountIndices.map(at),
      data: Uint8Array.from(data),
    }),
  )
  const inner = result.innerInstructions().map((list, index) => ({
    index,
    instructions: list.map(one => {
      const instruction = one.instruction()
      return explainInstruction({
        program: at(instruction.programIdIndex()),
        accounts: [...instruction.accounts()].map(at),
        data: instruction.data(),
      })
    }),
  }))
  const listTokens = (holdings: Holding[]) =>
    holdings.flatMap(({ token }, accountIndex) => {
      if (!token) return []
      const { amount, ...rest } = token
      return [{ accountIndex, ...rest, uiTokenAmount: { amount } }]
    })
  const signatures = Object.values(transaction.signatures)
  return {
    meta: {
      err: null,
      fee: FEE * signatures.length,
      preBalances: before.map(({ lamports }) => lamports),
      postBalances: after.map(({ lamports }) => lamports),
      preTokenBalances: listTokens(before),
      postTokenBalances: listTokens(after),
      innerInstructions: inner.filter(one => one.instructions.length > 0),
    },
    transaction: {
      signatures: signatures.map(one => getBase58Decoder().decode(one ?? new Uint8Array(64))),
      message: {
        accountKeys: staticAccounts.map(pubkey => ({ pubkey })),
        instructions: outer,
      },
    },
  }
}

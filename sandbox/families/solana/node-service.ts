import {
  type Address,
  address,
  getBase58Encoder,
  getBase64Encoder,
  getTransactionDecoder,
  type Transaction,
} from '@solana/kit'
import { jsonService, type SandboxService } from '../../service.ts'
import type { SolanaMachine } from './machine.ts'
import { STAKE_PROGRAM } from './programs.ts'
import { explainAccount, readToken } from './read-account.ts'

type Method = (machine: SolanaMachine, params: unknown[]) => unknown

/** Answers as nodes do, with an error in place of a result. */
class Refusal extends Error {
  readonly error: { code: number; message: string; data?: object }
  constructor(code: number, message: string, data?: object) {
    super(message)
    this.error = { code, message, ...(data && { data }) }
  }
}

const FEE = 5000
/** The machine's stake program takes no less. */
const MINIMUM_STAKE = 1_000_000_000
const withSlot = (machine: SolanaMachine, value: unknown) => ({
  context: { slot: machine.getSlot() },
  value,
})

const methods: Record<string, Method> = {
  getGenesisHash: () => '5eykt4UsFv8P8NJdTREpY1vzqKqZKvdpKuc147dw2N9d',
  getLatestBlockhash: machine =>
    withSlot(machine, {
      blockhash: machine.getBlockhash(),
      lastValidBlockHeight: machine.getBlockHeight() + 150,
    }),
  getEpochInfo: machine => ({ epoch: machine.getEpoch(), absoluteSlot: machine.getSlot() }),
  getMinimumBalanceForRentExemption: ({ svm }, [size]) =>
    Number(svm.minimumBalanceForRentExemption(BigInt(size as number))),
  getStakeMinimumDelegation: machine => withSlot(machine, MINIMUM_STAKE),
  getFeeForMessage: machine => withSlot(machine, FEE),

  getBalance: (machine, [owner]) =>
    withSlot(machine, Number(machine.svm.getBalance(owner as Address) ?? 0)),
  getAccountInfo(machine, [place]) {
    // One of the accounts is the clock.
    machine.keepTime()
    const account = machine.svm.getAccount(place as Address)
    return withSlot(machine, account.exists ? explainAccount(account) : null)
  },
  getTokenAccountsByOwner(machine, [owner, filter]) {
    const { programId } = filter as { programId: Address }
    const accounts = machine.svm
      .getProgramAccounts(programId)
      .filter(account => readToken(account)?.owner === owner)
    return withSlot(machine, accounts.map(describe))
  },
  getProgramAccounts({ svm }, [program, options]) {
    const { filters } = options as { filters: { memcmp: { offset: number; bytes: string } }[] }
    // Nobody answers this for the token programs of the real chain.
    if (program !== STAKE_PROGRAM) throw new Refusal(-32010, 'excluded from secondary indexes')
    const fits = (data: Uint8Array) =>
      filters.every(({ memcmp: { offset, bytes } }) =>
        getBase58Encoder()
          .encode(bytes)
          .every((byte, index) => data[offset + index] === byte),
      )
    const accounts = svm.getProgramAccounts(address(String(program)))
    return accounts.filter(({ data }) => fits(new Uint8Array(data))).map(describe)
  },

  getSignaturesForAddress({ entries }, [place, options]) {
    const { limit, before } = options as { limit: number; before?: string }
    const own = entries.filter(({ accounts }) => accounts.includes(place as Address))
    const start = before ? own.findIndex(({ signature }) => signature === before) + 1 : 0
    return own
      .slice(start, start + limit)
      .map(({ signature, slot, blockTime }) => ({ signature, slot, blockTime, err: null }))
  },
  getSignatureStatuses: (machine, [signatures]) =>
    withSlot(
      machine,
      (signatures as string[]).map(
        wanted => machine.entries.find(({ signature }) => signature === wanted) && { err: null },
      ),
    ),
  getTransaction: ({ entries }, [wanted]) =>
    entries.find(({ signature }) => signature === wanted)?.answer ?? null,

  simulateTransaction: (machine, [signed]) =>
    withSlot(machine, { err: machine.simulate(readTransaction(signed)), logs: [] }),
  sendTransaction(machine, [signed]) {
    const transaction = readTransaction(signed)
    const err = machine.simulate(transaction)
    if (err) throw new Refusal(-32002, 'Transaction simulation failed', { err })
    return machine.execute(transaction)
  },
}

const describe = (account: Parameters<typeof explainAccount>[0]) => ({
  pubkey: account.address,
  account: explainAccount(account),
})

const readTransaction = (signed: unknown): Transaction =>
  getTransactionDecoder().decode(getBase64Encoder().encode(String(signed)))

/** The part of a node's JSON-RPC interface that the wallet uses. */
export function createNodeService(openMachine: () => Promise<SolanaMachine>): SandboxService {
  return jsonService('solana', {
    '/': async (_query, body) => {
      const { id, method, params = [] } = body as { id: number; method: string; params?: unknown[] }
      const answer = methods[method]
      const shared = { jsonrpc: '2.0', id }
      if (!answer) return { ...shared, error: { code: -32601, message: 'Method not found' } }
      try {
        return { ...shared, result: answer(await openMachine(), params) }
      } catch (thrown) {
        if (thrown instanceof Refusal) return { ...shared, error: thrown.error }
        throw thrown
      }
    },
  })
}

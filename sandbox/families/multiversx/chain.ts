import { type ChainBlock, createAccountChain } from '../../account-chain.ts'
import { hashOf } from '../../services/hash.ts'
import { countFee, countOwnGas, gasRules } from './gas.ts'
import {
  hashTransaction,
  isSignedBySender,
  readCall,
  readNumber,
  type SentTransaction,
} from './read-transaction.ts'
import { readStake, runCall } from './stakes.ts'

export type Movement = {
  type: 'egld' | 'esdt'
  identifier?: string
  sender: string
  receiver: string
  value: bigint
}
export type Entry = Omit<SentTransaction, 'signature'> & {
  fee: bigint
  isFailed: boolean
  time: number
  operations: Movement[]
  /** What a provider has staked by this call. */
  staked?: bigint
}

/** Why a node does not take a transaction. */
export class Refused extends Error {}

/** Accounts with one key each, tokens that move only by themselves, and staking providers. */
export function createMultiversxChain(bank: string, providers: string[]) {
  const chain = createAccountChain<Entry>({ [bank]: 10n ** 26n })

  const listAll = (): { hash: string; transaction: Entry; block: ChainBlock<Entry> }[] =>
    Array.from({ length: chain.openHeight() - 1 }, (_, index) => chain.getBlock(index + 1))
      .flatMap(block => (block ? block.entries.map(entry => ({ ...entry, block })) : []))
      .toReversed()

  const withWaiting = () => [
    ...listAll()
      .toReversed()
      .map(({ transaction }) => transaction),
    ...chain.listWaiting().map(({ transaction }) => transaction),
  ]

  const getStake = (entries: Entry[], owner: string, provider: string, now: number) =>
    readStake(
      entries.filter(
        ({ sender, receiver, isFailed }) => sender === owner && receiver === provider && !isFailed,
      ),
      now,
    )

  const readTokens = (entries: Entry[], address: string) => {
    const tokens = new Map<string, bigint>()
    for (const { identifier, sender, receiver, value } of entries.flatMap(one => one.operations)) {
      if (!identifier) continue
      const change = (receiver === address ? value : 0n) - (sender === address ? value : 0n)
      if (change) tokens.set(identifier, (tokens.get(identifier) ?? 0n) + change)
    }
    return tokens
  }

  const getNonce = (sequence = 1) => sequence - 1

  function check(sent: SentTransaction): void {
    const account = chain.getCurrentAccount(sent.sender)
    if (!isSignedBySender(sent)) throw new Refused('ed25519: invalid signature')
    if (sent.chainID !== gasRules.erd_chain_id) throw new Refused('invalid chain ID')
    if (sent.nonce !== getNonce(account?.sequence)) {
      throw new Refused(`lowerNonceInTx: ${sent.nonce < getNonce(account?.sequence)}`)
    }
    if (sent.gasPrice < gasRules.erd_min_gas_price || sent.gasLimit < countOwnGas(sent)) {
      throw new Refused('insufficient gas limit in tx')
    }
    if ((account?.balance ?? 0n) < BigInt(sent.value) + countFee(sent)) {
      throw new Refused('insufficient funds')
    }
  }

  /** What happens beside the payment itself. */
  function execute(sent: SentTransaction, time: number): Pick<Entry, 'operations' | 'staked'> {
    const { sender, receiver, data } = sent
    if (providers.includes(receiver)) {
      const call = { ...sent, time }
      const { paid, staked } = runCall(getStake(withWaiting(), sender, receiver, time), call)
      const income = { type: 'egld' as const, sender: receiver, receiver: sender, value: paid }
      return { operations: paid > 0n ? [income] : [], staked }
    }
    const [name, token = '', amount] = readCall(data)
    if (name !== 'ESDTTransfer') return { operations: [] }
    const identifier = Buffer.from(token, 'hex').toString()
    const value = readNumber(amount)
    if ((readTokens(withWaiting(), sender).get(identifier) ?? 0n) < value) {
      throw new Error('insufficient funds for token')
    }
    return { operations: [{ type: 'esdt', identifier, sender, receiver, value }] }
  }

  function accept(hash: string, transaction: Entry): void {
    const { sender, receiver, value, operations, isFailed, fee } = transaction
    const income = operations
      .filter(({ type }) => type === 'egld')
      .reduce((sum, one) => sum + one.value, 0n)
    const amount = isFailed ? 0n : BigInt(value)
    // What a contract pays comes out of nowhere.
    const cost = fee - income
    chain.accept({ hash, transaction, sender, recipient: receiver, fee: cost, amount })
  }

  /** Without a signature: what others do. */
  function pay(receiver: string, value: bigint, identifier?: string): void {
    const operation = identifier && { type: 'esdt' as const, identifier, sender: bank, receiver }
    const nonce = getNonce(chain.getCurrentAccount(bank)?.sequence)
    accept(hashOf(`multiversx ${nonce}`), {
      nonce,
      value: identifier ? '0' : String(value),
      receiver,
      sender: bank,
      gasPrice: gasRules.erd_min_gas_price,
      gasLimit: gasRules.erd_min_gas_limit,
      chainID: gasRules.erd_chain_id,
      version: 2,
      options: 1,
      fee: 0n,
      isFailed: false,
      time: Date.now(),
      operations: operation ? [{ ...operation, value }] : [],
    })
  }

  return {
    ...chain,
    pay,
    listAll,
    getNonce: (address: string) => getNonce(chain.getAccount(address)?.sequence),
    readTokens: (address: string) =>
      readTokens(
        listAll().map(({ transaction }) => transaction),
        address,
      ),
    getStake: (owner: string, provider: string) =>
      getStake(
        listAll()
          .map(({ transaction }) => transaction)
          .toReversed(),
        owner,
        provider,
        Date.now(),
      ),

    submit({ signature, ...fields }: SentTransaction): string {
      const sent = { ...fields, signature }
      check(sent)
      const time = Date.now()
      const common = { ...fields, fee: countFee(sent), time }
      let done: Entry
      try {
        done = { ...common, isFailed: false, ...execute(sent, time) }
      } catch {
        done = { ...common, isFailed: true, operations: [] }
      }
      const hash = hashTransaction(sent)
      accept(hash, done)
      return hash
    },
  }
}

export type MultiversxChain = ReturnType<typeof createMultiversxChain>

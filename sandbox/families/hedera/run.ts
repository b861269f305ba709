import type { Move, ReadBody } from './read-transaction.ts'
import type { Entry, Holder, State, TokenRules } from './state.ts'

export const REWARDS = '0.0.800'
const FEE_COLLECTOR = '0.0.98'

type Outcome = Pick<Entry, 'name' | 'result' | 'coins' | 'tokens' | 'rewards' | 'logs' | 'entity'>

class Refusal extends Error {}

/** What a transaction does. One that fails has cost its fee, and changes nothing else. */
export function runTransaction(
  state: State,
  tokens: ReadonlyMap<string, TokenRules>,
  body: ReadBody,
  fee: bigint,
  timestamp: string,
): { state: State; outcome: Outcome } {
  const charged = state.copy()
  const payer = charged.find(body.payer) as Holder
  payer.coins -= fee
  const collector = charged.find(FEE_COLLECTOR) as Holder
  collector.coins += fee
  const fees: Move[] = [
    { account: payer.id, amount: -fee },
    { account: collector.id, amount: fee },
  ]
  const blank = { coins: fees, tokens: [], rewards: [], logs: [], entity: null }
  const next = charged.copy()
  const run = new Run(next, tokens, timestamp)
  try {
    const done = run.perform(body)
    const rewards = run.payRewards()
    const all = [...fees, ...run.moves, ...rewards]
    return {
      state: next,
      outcome: {
        ...blank,
        ...done,
        result: 'SUCCESS',
        coins: addUp(all),
        rewards: rewards.filter(({ account }) => account !== REWARDS),
      },
    }
  } catch (error) {
    if (!(error instanceof Refusal)) throw error
    return { state: charged, outcome: { ...blank, name: nameOf(body), result: error.message } }
  }
}

const nameOf = ({ stake, associate, call }: ReadBody): string => {
  if (stake) return 'CRYPTOUPDATEACCOUNT'
  if (associate) return 'TOKENASSOCIATE'
  return call ? 'CONTRACTCALL' : 'CRYPTOTRANSFER'
}

/** The network tells one change for each account. */
function addUp(moves: Move[]): Move[] {
  const sums = new Map<string, bigint>()
  for (const { account, amount } of moves) sums.set(account, (sums.get(account) ?? 0n) + amount)
  return [...sums]
    .filter(([, amount]) => amount !== 0n)
    .map(([account, amount]) => ({ account, amount }))
}

class Run {
  readonly state: State
  readonly rules: ReadonlyMap<string, TokenRules>
  readonly timestamp: string
  /** Of coins, without fees and rewards. */
  moves: Move[] = []

  constructor(state: State, rules: ReadonlyMap<string, TokenRules>, timestamp: string) {
    this.state = state
    this.rules = rules
    this.timestamp = timestamp
  }

  perform(body: ReadBody): Pick<Outcome, 'name'> & Partial<Outcome> {
    const { stake, associate, call, coins, tokens, payer } = body
    const name = nameOf(body)
    if (stake) {
      this.need(stake.account).stakedNodeId = stake.nodeId < 0n ? -1 : Number(stake.nodeId)
      return { name, entity: stake.account }
    }
    if (associate) {
      const holder = this.need(associate.account)
      for (const token of associate.tokens) {
        if (holder.tokens.has(token)) throw new Refusal('TOKEN_ALREADY_ASSOCIATED_TO_ACCOUNT')
        holder.tokens.set(token, { balance: 0n, since: this.timestamp })
      }
      return { name, entity: associate.account }
    }
    if (call) return { name, logs: [this.callToken(payer, call)] }
    this.checkSum(coins)
    for (const move of coins) this.moveCoins(move)
    const moved = tokens.map(({ token, moves }) => {
      this.checkSum(moves)
      return { token, moves: moves.map(move => this.moveTokens(token, move)) }
    })
    return { name, tokens: moved }
  }

  private need(address: string): Holder {
    const holder = this.state.find(address)
    if (!holder) throw new Refusal('INVALID_ACCOUNT_ID')
    if (holder.isDeleted) throw new Refusal('ACCOUNT_DELETED')
    return holder
  }

  private checkSum(moves: Move[]): void {
    if (moves.reduce((sum, { amount }) => sum + amount, 0n) !== 0n) {
      throw new Refusal('INVALID_ACCOUNT_AMOUNTS')
    }
  }

  private moveCoins({ account, amount }: Move): void {
    // The first payment to an address opens its account.
    const holder =
      account.startsWith('0x') && !this.state.find(account)
        ? this.state.open(`0.0.${7_000_000 + this.state.accounts.size}`, this.timestamp, {
            evmAddress: account,
            freeTokens: -1,
          })
        : this.need(account)
    if (amount > 0n && holder.mustSign) throw new Refusal('INVALID_SIGNATURE')
    holder.coins += amount
    if (holder.coins < 0n) throw new Refusal('INSUFFICIENT_ACCOUNT_BALANCE')
    this.moves.push({ account: holder.id, amount })
  }

  private moveTokens(token: string, { account, amount }: Move): Move {
    const holder = this.need(account)
    const isAccepted = holder.tokens.has(token)
    if (!isAccepted && holder.freeTokens === 0) {
      throw new Refusal('TOKEN_NOT_ASSOCIATED_TO_ACCOUNT')
    }
    const { balance, since } = holder.tokens.get(token) ?? { balance: 0n, since: this.timestamp }
    if (balance + amount < 0n) throw new Refusal('INSUFFICIENT_TOKEN_BALANCE')
    holder.tokens.set(token, { balance: balance + amount, since })
    const { fee, treasury } = this.rules.get(token) ?? {}
    if (fee && amount < 0n && holder.id !== treasury) {
      this.moveCoins({ account: holder.id, amount: -fee.amount })
      this.moveCoins({ account: fee.collector, amount: fee.amount })
    }
    return { account: holder.id, amount }
  }

  private callToken(payer: string, { contract, data }: NonNullable<ReadBody['call']>) {
    const balances = this.state.contracts.get(contract)
    if (!balances || !data.startsWith('a9059cbb')) throw new Refusal('CONTRACT_REVERT_EXECUTED')
    const from = this.need(payer).evmAddress
    const to = `0x${data.slice(32, 72)}`
    const amount = BigInt(`0x${data.slice(72)}`)
    const held = balances.get(from) ?? 0n
    if (held < amount) throw new Refusal('CONTRACT_REVERT_EXECUTED')
    balances.set(from, held - amount)
    balances.set(to, (balances.get(to) ?? 0n) + amount)
    return { contract, from, to, amount }
  }

  /** Whoever stakes gets the rewards with the next payment that touches the account. */
  payRewards(): Move[] {
    const touched = [...new Set(this.moves.map(({ account }) => account))]
    return touched.flatMap(account => {
      const holder = this.need(account)
      const { reward } = holder
      if (reward === 0n) return []
      holder.reward = 0n
      holder.coins += reward
      this.need(REWARDS).coins -= reward
      return [
        { account, amount: reward },
        { account: REWARDS, amount: -reward },
      ]
    })
  }
}

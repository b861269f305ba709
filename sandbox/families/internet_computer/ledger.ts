import { AccountIdentifier } from '@icp-sdk/canisters/ledger/icp'
import type { Principal } from '@icp-sdk/core/principal'
import { bytesToHex } from '@noble/hashes/utils.js'
import { clock, getNetworkTime } from './clock.ts'
import type { Program } from './replica.ts'

type Tokens = { e8s: bigint }
type Time = { timestamp_nanos: bigint }
type Transfer = { from: string; to: string; amount: bigint; memo: bigint; createdAt: bigint }
type Block = Transfer & { fee: bigint; time: number; spender?: string | undefined }

type PaymentOptions = {
  memo?: bigint
  daysAgo?: number
  /** Who carries it out, with the leave of the one who pays. */
  spender?: string
}

const FEE = 10_000n
const DAY = 86_400_000n * 1_000_000n

export const accountOf = (owner: Principal): string =>
  AccountIdentifier.fromPrincipal({ principal: owner }).toHex()

/** The ledger of the network's coin, and the index that reads it. All money comes from its mint. */
export function createLedger() {
  const blocks: Block[] = []
  const isMint = ({ from }: { from: string }) => from === 'mint'

  function getBalance(account: string, among = blocks): bigint {
    return among.reduce((sum, { from, to, amount, fee }) => {
      const gained = to === account ? amount : 0n
      return sum + gained - (from === account ? amount + fee : 0n)
    }, 0n)
  }

  function move(transfer: Transfer & Pick<Block, 'spender'>, time = getNetworkTime()): bigint {
    const fee = isMint(transfer) ? 0n : FEE
    blocks.push({ ...transfer, fee, time })
    return BigInt(blocks.length - 1)
  }

  const listIndexed = () => blocks.filter(({ time }) => time <= getNetworkTime() - clock.indexDelay)

  const ledger: Program = {
    transfer(
      request: {
        to: Uint8Array
        fee: Tokens
        amount: Tokens
        memo: bigint
        created_at_time: [] | [Time]
      },
      caller: Principal,
    ) {
      const refuse = (reason: object) => ({ Err: reason })
      const { fee, amount, memo, created_at_time } = request
      const [from, to] = [accountOf(caller), bytesToHex(Uint8Array.from(request.to))]
      const now = BigInt(getNetworkTime()) * 1_000_000n
      const createdAt = created_at_time[0]?.timestamp_nanos ?? now
      if (fee.e8s !== FEE) return refuse({ BadFee: { expected_fee: { e8s: FEE } } })
      if (createdAt < now - DAY) return refuse({ TxTooOld: { allowed_window_nanos: DAY } })
      if (createdAt > now + 60_000_000_000n) return refuse({ TxCreatedInFuture: null })
      const wanted = { from, to, amount: amount.e8s, memo, createdAt }
      const twin = blocks.findIndex(block =>
        Object.entries(wanted).every(([name, value]) => block[name as keyof Transfer] === value),
      )
      if (twin >= 0) return refuse({ TxDuplicate: { duplicate_of: BigInt(twin) } })
      const balance = getBalance(from)
      if (balance < amount.e8s + FEE) {
        return refuse({ InsufficientFunds: { balance: { e8s: balance } } })
      }
      return { Ok: move(wanted) }
    },
    account_balance: ({ account }: { account: Uint8Array }) => ({
      e8s: getBalance(bytesToHex(Uint8Array.from(account))),
    }),
    query_blocks: ({ start, length }: { start: bigint; length: bigint }) => ({
      certificate: [],
      blocks: blocks.slice(Number(start), Number(start + length)).map(block => ({
        parent_hash: [],
        timestamp: { timestamp_nanos: BigInt(block.time) * 1_000_000n },
        transaction: {
          memo: block.memo,
          icrc1_memo: [],
          operation: [],
          created_at_time: { timestamp_nanos: block.createdAt },
        },
      })),
      chain_length: BigInt(blocks.length),
      first_block_index: start,
      archived_blocks: [],
    }),
  }

  const index: Program = {
    status: () => ({ num_blocks_synced: BigInt(listIndexed().length) }),
    get_account_identifier_balance: (account: string) => getBalance(account, listIndexed()),
    get_account_identifier_transactions({
      account_identifier: account,
      start: [start],
      max_results,
    }: {
      account_identifier: string
      start: [] | [bigint]
      max_results: bigint
    }) {
      const all = listIndexed()
        .map((block, id) => ({ id: BigInt(id), block }))
        .filter(({ block: { from, to, spender } }) => [from, to, spender].includes(account))
        .reverse()
      const transactions = all
        .filter(({ id }) => start === undefined || id < start)
        .slice(0, Number(max_results))
        .map(({ id, block }) => ({ id, transaction: describe(block) }))
      const oldest = all.at(-1)
      const oldest_tx_id = oldest ? [oldest.id] : []
      return { Ok: { balance: getBalance(account, listIndexed()), transactions, oldest_tx_id } }
    },
  }

  function describe({ from, to, amount, fee, memo, createdAt, time, spender }: Block) {
    const parts = { to, amount: { e8s: amount } }
    return {
      memo,
      icrc1_memo: [],
      operation: isMint({ from })
        ? { Mint: parts }
        : { Transfer: { ...parts, from, fee: { e8s: fee }, spender: spender ? [spender] : [] } },
      created_at_time: [{ timestamp_nanos: createdAt }],
      timestamp: [{ timestamp_nanos: BigInt(time) * 1_000_000n }],
    }
  }

  return {
    programs: { ledger, index },
    getBalance,
    /** For what others do. `daysAgo` tells when it was. */
    pay(
      from: string,
      to: string,
      amount: bigint,
      { memo = 0n, daysAgo = 0, spender }: PaymentOptions = {},
    ): void {
      const time = getNetworkTime() - daysAgo * 86_400_000
      const createdAt = BigInt(time) * 1_000_000n
      move({ from, to, amount, memo, createdAt, spender }, time)
    },
  }
}

export type Ledger = ReturnType<typeof createLedger>

import { Principal } from '@icp-sdk/core/principal'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { toLedgerAccount } from '../address.ts'
import { hashTransaction, hashTransfer } from '../history/ledger-transaction.ts'
import { fetchTransactions } from '../history/list-operations.ts'
import { decodeAnswer, decodeArgument, unwrap } from '../node/ask-canister.ts'
import { callCanister, nameCall, readContent } from '../node/call-canister.ts'
import { transfer } from '../node/canisters.ts'

type TransferRequest = {
  to: Uint8Array
  amount: { e8s: bigint }
  fee: { e8s: bigint }
  memo: bigint
  created_at_time: [{ timestamp_nanos: bigint }]
}

/** The two messages of what was signed. Transfers have no second one. */
export function readSigned(signed: string): { call: Uint8Array; question: Uint8Array | undefined } {
  const [call = new Uint8Array(), question] = signed.split(' ').map(hexToBytes)
  return { call, question }
}

function readTransfer(signed: string) {
  const { sender, arg } = readContent(readSigned(signed).call)
  const request = decodeArgument<TransferRequest>(transfer, arg)
  const { to, amount, fee, memo, created_at_time } = request
  const from = toLedgerAccount(Principal.fromUint8Array(sender))
  const createdAt = unwrap(created_at_time)?.timestamp_nanos ?? 0n
  const hash = hashTransfer(
    { from, to: bytesToHex(Uint8Array.from(to)), amount, fee },
    memo,
    createdAt,
  )
  return { from, hash, createdAt }
}

/** Calls about neurons stand in no history: their name is the network's own for the call. */
export function hashSigned(signed: string): string {
  const content = readContent(readSigned(signed).call)
  return content.method_name === transfer.name ? readTransfer(signed).hash : nameCall(content)
}

type Outcome = { Ok: bigint } | { Err: { TxDuplicate: object } | object }

export async function sendTransfer(context: CoinApiContext, signed: string): Promise<string> {
  const outcome = readOutcome(await callCanister(context, readSigned(signed).call))
  // The ledger has it already.
  if ('Err' in outcome && !('TxDuplicate' in outcome.Err)) {
    throw new Error(JSON.stringify(outcome.Err, writeNumber))
  }
  return hashSigned(signed)
}

/** A refusal that nobody has heard of is one all the same. */
function readOutcome(reply: Uint8Array): Outcome {
  try {
    return decodeAnswer<Outcome>(transfer, reply)
  } catch (error) {
    throw new Error(`The ledger refuses the transfer: ${toError(error).message}`)
  }
}

const writeNumber = (_key: string, value: unknown) =>
  typeof value === 'bigint' ? String(value) : value

/** The ledger tells no transfer by its name: it has to be among the sender's latest. */
export async function findTransfer(
  context: CoinApiContext,
  signed: string,
): Promise<string | undefined> {
  const { from, hash, createdAt } = readTransfer(signed)
  let start: string | undefined
  do {
    const { entries, next } = await fetchTransactions(context, from, start)
    if (entries.some(({ transaction }) => hashTransaction(transaction) === hash)) return hash
    const oldest = entries.at(-1)?.transaction.timestamp[0]?.timestamp_nanos ?? 0n
    start = oldest > createdAt ? next : undefined
  } while (start)
  return undefined
}

import { writeContractWord } from '#core/encoding/contract-call.ts'
import { askMirror } from './mirror-node.ts'

type Call = { to: string; data: string; from?: string }

/** Runs a call without a transaction, and gives what it answers, in hexadecimal. */
async function ask(call: Call & { estimate: boolean }): Promise<bigint | undefined> {
  const { result } = await askMirror<{ result: string }>('contracts/call', undefined, {
    data: call,
  })
  return /^0x[\da-f]+$/i.test(result) ? BigInt(result) : undefined
}

/** How much gas it takes. */
export const estimateGas = (call: Call) => ask({ ...call, estimate: true })

const balanceOf = (owner: string) => `0x70a08231${writeContractWord(owner)}`
const DECIMALS = '0x313ce567'

/** Nothing where the contract tells no number. */
export const fetchContractBalance = (contract: string, owner: string) =>
  ask({ to: contract, data: balanceOf(owner), estimate: false })

export async function fetchContractDecimals(contract: string): Promise<number | undefined> {
  const decimals = await ask({ to: contract, data: DECIMALS, estimate: false })
  return decimals === undefined ? undefined : Number(decimals)
}

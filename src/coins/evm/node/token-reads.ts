import { decodeFunctionResult, encodeFunctionData, erc20Abi, type Hex, multicall3Abi } from 'viem'
import { isHttpError } from '#core/network/network-errors.ts'
import type { ContractCall } from './node-api.ts'

type Call = (call: ContractCall) => Promise<string>
/** Nothing for a call that fails. */
type CallAll = (calls: ContractCall[]) => Promise<(string | undefined)[]>

/** What one contract call can read before nodes find it too long. */
const CALLS_AT_ONCE = 400
const WORD = 2 + 64

export function encodeBalanceOf(address: string): Hex {
  return encodeFunctionData({ abi: erc20Abi, functionName: 'balanceOf', args: [address as Hex] })
}

export function encodeAllowance(owner: string, spender: string): Hex {
  const args = [owner as Hex, spender as Hex] as const
  return encodeFunctionData({ abi: erc20Abi, functionName: 'allowance', args })
}

export const decimalsCall = encodeFunctionData({ abi: erc20Abi, functionName: 'decimals' })

/** Contracts may answer with anything; an amount is a whole word. */
export function readAmount(answer: string | undefined): bigint | undefined {
  return answer && answer.length >= WORD ? BigInt(answer.slice(0, WORD)) : undefined
}

/** By contract in lower case. A contract that gives no amount is missing. */
export async function readTokenBalances(
  address: string,
  contracts: string[],
  callAll: CallAll,
): Promise<Map<string, bigint>> {
  const tokens = [...new Set(contracts.map(contract => contract.toLowerCase()))]
  const data = encodeBalanceOf(address)
  const answers = await callAll(tokens.map(to => ({ to, data })))
  const balances = new Map<string, bigint>()
  tokens.forEach((token, index) => {
    const balance = readAmount(answers[index])
    if (balance !== undefined) balances.set(token, balance)
  })
  return balances
}

/** All in a few requests, through a contract that calls the others. */
export async function callThroughMulticall(
  call: Call,
  multicall: string,
  calls: ContractCall[],
): Promise<(string | undefined)[]> {
  const parts = Array.from({ length: Math.ceil(calls.length / CALLS_AT_ONCE) }, (_, index) =>
    calls.slice(index * CALLS_AT_ONCE, (index + 1) * CALLS_AT_ONCE),
  )
  const answers = await Promise.all(parts.map(part => callPart(call, multicall, part)))
  return answers.flat()
}

async function callPart(call: Call, multicall: string, calls: ContractCall[]) {
  const targets = calls.map(({ to, data }) => ({
    target: to as Hex,
    allowFailure: true,
    callData: data as Hex,
  }))
  const aggregate = { abi: multicall3Abi, functionName: 'aggregate3' } as const
  try {
    const data = encodeFunctionData({ ...aggregate, args: [targets] })
    const answer = await call({ to: multicall, data })
    const results = decodeFunctionResult({ ...aggregate, data: answer as Hex })
    return results.map(({ success, returnData }) => (success ? returnData : undefined))
  } catch (error) {
    if (isHttpError(error)) throw error
    // One contract can use up the gas of all: each is asked alone.
    return callSeparately(call, calls)
  }
}

/** Calls that start together share their requests. */
export async function callSeparately(
  call: Call,
  calls: ContractCall[],
): Promise<(string | undefined)[]> {
  return Promise.all(
    calls.map(one =>
      call(one).catch((error: unknown) => {
        if (isHttpError(error)) throw error
        return undefined
      }),
    ),
  )
}

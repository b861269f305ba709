import type { EVMInterface, EVMResult, Message } from '@ethereumjs/evm'
import { bytesToHex } from '@ethereumjs/util'
import type { Hex } from './hex.ts'

/** One call that a transaction made, in the order in which they began. */
export type InnerCall = {
  type: 'call' | 'callcode' | 'delegatecall' | 'staticcall' | 'create'
  from: Hex
  to?: Hex
  value: bigint
  input: Hex
  output: Hex
  gas: bigint
  gasUsed: bigint
  error?: string
  /** Which call of which call: none for the transaction itself. */
  place: number[]
  children: number
}

/** Gives a function that hands out the calls since it was asked last. */
export function watchCalls({ events }: EVMInterface): () => InnerCall[] {
  let calls: InnerCall[] = []
  const open: InnerCall[] = []

  events?.on('beforeMessage', (message: Message) => {
    const parent = open.at(-1)
    const call: InnerCall = {
      type: typeOf(message),
      from: message.caller.toString(),
      to: message.to?.toString(),
      value: message.value,
      input: bytesToHex(message.data),
      output: '0x',
      gas: message.gasLimit,
      gasUsed: 0n,
      place: parent ? [...parent.place, parent.children++] : [],
      children: 0,
    }
    open.push(call)
    calls.push(call)
  })
  events?.on('afterMessage', ({ execResult, createdAddress }: EVMResult) => {
    const call = open.pop()
    if (!call) return
    call.to ??= createdAddress?.toString()
    call.gasUsed = execResult.executionGasUsed
    call.output = bytesToHex(execResult.returnValue)
    call.error = execResult.exceptionError?.error
  })

  return () => {
    const taken = calls
    calls = []
    open.length = 0
    return taken
  }
}

function typeOf(message: Message): InnerCall['type'] {
  if (!message.to) return 'create'
  if (message.delegatecall) return 'delegatecall'
  if (message.isStatic) return 'staticcall'
  return message.codeAddress.equals(message.to) ? 'call' : 'callcode'
}

/** Coins that contracts moved: nothing moves below a call that failed. */
export function listInnerPayments(calls: InnerCall[]): InnerCall[] {
  const failed = calls.filter(({ error }) => error).map(({ place }) => place)
  const isUndone = ({ place }: InnerCall) =>
    failed.some(above => above.every((position, depth) => place[depth] === position))
  return calls.filter(
    call =>
      call.place.length > 0 &&
      call.value > 0n &&
      (call.type === 'call' || call.type === 'create') &&
      !isUndone(call),
  )
}

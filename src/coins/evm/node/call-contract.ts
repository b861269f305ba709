import { isHexString } from '../calldata.ts'
import type { ContractCall, NodeApi } from './node-api.ts'

/** For callers from outside: what they ask for is checked first. */
export async function callContract(node: Pick<NodeApi, 'call'>, request: unknown): Promise<string> {
  return node.call(readCall(request))
}

function readCall(request: unknown): ContractCall {
  if (typeof request !== 'object' || request === null || Array.isArray(request))
    refuse('expected an object')
  const { to, data, block } = request as Record<string, unknown>
  if (typeof to !== 'string' || !isHexString(to, 20))
    refuse('"to" must be a 0x-prefixed 20-byte hex address')
  if (typeof data !== 'string' || !isHexString(data))
    refuse('"data" must be 0x-prefixed hex calldata')
  if (block === undefined) return { to, data }
  if (typeof block !== 'string' && typeof block !== 'number')
    refuse('"block" must be a string or number')
  if (block === '') refuse('"block" must be a non-empty string')
  if (typeof block === 'number' && !(Number.isSafeInteger(block) && block >= 0))
    refuse('numeric "block" must be a non-negative integer')
  return { to, data, block }
}

function refuse(reason: string): never {
  throw new TypeError(`Invalid EVM call params: ${reason}`)
}

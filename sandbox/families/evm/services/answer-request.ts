import type { OpenedChain } from '../chain/open-chain.ts'
import { RefusedRequest } from '../chain/refusals.ts'
import { nodeMethods } from './node-methods.ts'

export type RpcRequest = { id: unknown; method: string; params?: unknown[] }

/** One request of JSON-RPC, by a node that knows the blocks up to `head`. */
export async function answerRequest(
  chain: OpenedChain,
  head: number,
  { id, method, params = [] }: RpcRequest,
): Promise<object> {
  const reply = { jsonrpc: '2.0', id }
  try {
    const run = Object.hasOwn(nodeMethods, method) ? nodeMethods[method] : undefined
    if (!run) throw new RefusedRequest(`the method ${method} does not exist`, -32601)
    return { ...reply, result: await run({ chain, head }, ...(params as never[])) }
  } catch (error) {
    if (!(error instanceof RefusedRequest)) throw error
    const { code, message, data } = error
    return { ...reply, error: { code, message, data } }
  }
}

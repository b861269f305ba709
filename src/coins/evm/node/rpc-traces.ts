import { z } from 'zod'
import type { CallTrace } from './node-api.ts'
import { numericText, traceSchema } from './node-shapes.ts'
import { toTag } from './rpc-blocks.ts'
import { ask, type RpcClient } from './rpc-client.ts'

export async function traceBlockErigon(client: RpcClient, height: number): Promise<CallTrace[]> {
  const traces = z.array(traceSchema).parse(await ask(client, 'trace_block', [toTag(height)]))
  return traces.flatMap(({ action, error, result, transactionHash, traceAddress }) => {
    if (!transactionHash) return []
    const call = action && { ...action, type: action.callType.toLowerCase() }
    return {
      transactionHash,
      traceAddress,
      failed: Boolean(error || result?.error),
      ...(call && { call: { type: call.type, from: call.from, to: call.to, value: call.value } }),
    }
  })
}

type GethCall = {
  type: string
  from: string
  to?: string | null
  value?: bigint | null
  error?: string | null
  calls?: GethCall[] | null
}
const gethCallSchema: z.ZodType<GethCall> = z.lazy(() =>
  z.object({
    type: z.string(),
    from: z.string(),
    to: z.string().nullish(),
    value: numericText.nullish(),
    error: z.string().nullish(),
    calls: z.array(gethCallSchema).nullish(),
  }),
)
const gethTracesSchema = z.array(z.object({ txHash: z.string(), result: gethCallSchema }))

export async function traceBlockGeth(client: RpcClient, height: number): Promise<CallTrace[]> {
  const params = [toTag(height), { tracer: 'callTracer' }]
  const traces = gethTracesSchema.parse(await ask(client, 'debug_traceBlockByNumber', params))
  return traces.flatMap(({ txHash, result }) => flatten(txHash, result))
}

/** This node nests each call in the one that made it. */
function flatten(
  transactionHash: string,
  call: GethCall,
  traceAddress: number[] = [],
): CallTrace[] {
  const { type, from, to, value, error, calls } = call
  const isCall = /call/i.test(type) && to
  return [
    {
      transactionHash,
      traceAddress,
      failed: Boolean(error),
      ...(isCall && { call: { type: type.toLowerCase(), from, to, value: value ?? 0n } }),
    },
    ...(calls ?? []).flatMap((inner, index) =>
      flatten(transactionHash, inner, [...traceAddress, index]),
    ),
  ]
}

import { defineError } from '#core/errors/typed-error.ts'
import { type NetworkRequest, network } from './network.ts'
import { UnexpectedHttpAnswer } from './network-errors.ts'
import { serviceUrl } from './service-address.ts'

type Refusal = {
  code: number
  data: unknown
  /** The name of its cause, where the node has names for them. */
  reason: string | undefined
}

/** What a node answered in place of a result. */
export const NodeRefusal = defineError<Refusal>('NodeRefusal')

type Answer<Result> = {
  result?: Result
  error?: { code: number; message: string; data?: unknown; cause?: { name?: string } }
}

/** Milliseconds. */
const TIMEOUT = 30_000

/** The caller checks the shape of the result. */
export async function askJsonRpc<Result>(
  address: string,
  method: string,
  params: unknown[] | object,
  { headers, isQuestion }: Pick<NetworkRequest, 'headers' | 'isQuestion'> = {},
): Promise<Result> {
  const { data, status } = await network<Answer<Result>>({
    method: 'POST',
    url: serviceUrl(address, ''),
    data: { jsonrpc: '2.0', id: 1, method, params },
    timeout: TIMEOUT,
    headers,
    isQuestion,
  })
  if (data.error) {
    const { message, code, data: details, cause } = data.error
    throw new NodeRefusal(message, { code, data: details, reason: cause?.name })
  }
  if (data.result === undefined) {
    throw new UnexpectedHttpAnswer(`${method}: the answer has no result`, { status })
  }
  return data.result
}

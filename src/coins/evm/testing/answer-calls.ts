import { Interface } from 'ethers'
import { vi } from 'vitest'

type Answer = (...args: unknown[]) => unknown[] | Error
/** JSON by the path of the request. */
type Documents = Record<string, unknown>

type Question = { id: number; method: string; params: [{ data: string }] }

/** A node that knows only these functions, which are written as contracts publish them. */
export function answerCalls(functions: Record<string, Answer>, documents: Documents = {}): void {
  const contract = new Interface(Object.keys(functions).map(signature => `function ${signature}`))
  const answers = new Map(
    Object.values(functions).map((answer, index) => [contract.fragments[index], answer]),
  )
  const reply = (data: string) => {
    const called = contract.parseTransaction({ data })
    const result = called && answers.get(called.fragment)?.(...called.args)
    if (!called || !result || result instanceof Error)
      return { error: { code: 3, message: 'execution reverted' } }
    return { result: contract.encodeFunctionResult(called.fragment, result) }
  }
  vi.stubGlobal('fetch', async (url: string, init: RequestInit) => {
    const document = documents[new URL(url).pathname]
    if (document) return Response.json(document)
    if (!init.body) return Response.json({}, { status: 404 })
    const asked = JSON.parse(new TextDecoder().decode(init.body as Uint8Array))
    const answer = ({ id, method, params }: Question) => ({
      jsonrpc: '2.0',
      id,
      ...(method === 'eth_call'
        ? reply(params[0].data)
        : { error: { code: -32601, message: `${method} is not supported` } }),
    })
    return Response.json(Array.isArray(asked) ? asked.map(answer) : answer(asked))
  })
}

import type { SandboxService } from '../../../service.ts'
import { findChain } from '../chain/find-chain.ts'
import type { RpcRequest } from './answer-request.ts'

export type NodeControls = {
  /** How many blocks the node is behind the explorer. */
  lag: number
  /** So many of the next broadcasts are taken, but nobody hears of it. */
  lostAnswers: number
}

/** Nodes with JSON-RPC, each below its currency id. */
export function createNodeService(): SandboxService & { controls: NodeControls } {
  const controls: NodeControls = { lag: 0, lostAnswers: 0 }
  return {
    name: 'evm-node',
    controls,
    async answer(request) {
      const chain = await findChain(new URL(request.url).pathname.slice(1))
      const { answerRequest } = await import('./answer-request.ts')
      await chain.keepTime()
      const head = Math.max(0, chain.getHeight() - controls.lag)
      const body = (await request.json()) as RpcRequest | RpcRequest[]
      const requests = [body].flat()
      const replies: object[] = []
      for (const one of requests) replies.push(await answerRequest(chain, head, one))

      const isBroadcast = requests.some(({ method }) => method === 'eth_sendRawTransaction')
      if (isBroadcast && controls.lostAnswers > 0) {
        controls.lostAnswers--
        return new Response('Bad gateway', { status: 502 })
      }
      return Response.json(Array.isArray(body) ? replies : replies[0])
    },
  }
}

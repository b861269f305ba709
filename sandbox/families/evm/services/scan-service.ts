import { failure, type Query, type SandboxService } from '../../../service.ts'
import { findChain } from '../chain/find-chain.ts'

/** Explorers with the interface that most public chains offer, each below its currency id. */
export const scanService: SandboxService = {
  name: 'evm-scan',
  async answer(request) {
    const { pathname, searchParams } = new URL(request.url)
    const { module, action = '', ...query }: Query = Object.fromEntries(searchParams)
    const chain = await findChain(pathname.slice(1))
    await chain.keepTime()

    const params = proxyParams[action]?.(query)
    if (module === 'proxy' && params) {
      const { answerRequest } = await import('./answer-request.ts')
      const asked = { id: 1, method: action, params }
      return Response.json(await answerRequest(chain, chain.getHeight(), asked))
    }

    const { readList, scanLists } = await import('./scan-lists.ts')
    if (module !== 'account' || !Object.hasOwn(scanLists, action))
      return failure(404, `no ${module}/${action} here`)
    const result = readList(chain, action, query)
    if (result.length > 0) return Response.json({ status: '1', message: 'OK', result })
    const kind = action === 'txlistinternal' ? 'internal transactions' : 'transactions'
    return Response.json({ status: '0', message: `No ${kind} found`, result })
  },
}

/** What the explorer asks its own node. */
const proxyParams: Record<string, (query: Query) => unknown[]> = {
  eth_getBlockByNumber: ({ tag, boolean }) => [tag, boolean === 'true'],
  eth_getTransactionByHash: ({ txhash }) => [txhash],
  eth_getTransactionReceipt: ({ txhash }) => [txhash],
}

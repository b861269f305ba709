import { failure, type SandboxService } from '../../../service.ts'
import type { Chain } from './chain.ts'
import { explorerRoutes } from './explorer-routes.ts'

export type ExplorerControls = {
  /** The most entries that a page ever has. */
  pageSize: number
  /** Runs before each answer, and may give another one in its place. */
  interrupt?: (path: string) => Response | undefined
}

/** The explorers of several chains, each below its currency id. */
export function createExplorerService(
  findChain: (currencyId: string) => Chain | undefined | Promise<Chain | undefined>,
): SandboxService & { controls: ExplorerControls } {
  const controls: ExplorerControls = { pageSize: 1000 }
  return {
    name: 'bitcoin-explorer',
    controls,
    async answer(request) {
      const { pathname, searchParams } = new URL(request.url)
      const [, currencyId = '', path = ''] = /^\/blockchain\/v4\/(\w+)(\/.*)$/.exec(pathname) ?? []
      const chain = await findChain(currencyId)
      const route = explorerRoutes.find(
        ({ method, path: pattern }) => method === request.method && pattern.test(path),
      )
      if (!chain || !route) return failure(404, `no ${pathname} here`)
      const interruption = controls.interrupt?.(path)
      if (interruption) return interruption

      const query = Object.fromEntries(searchParams)
      const answer = route.answer(chain, {
        name: decodeURIComponent(route.path.exec(path)?.[1] ?? ''),
        query,
        limit: Math.min(Number(query.batch_size ?? controls.pageSize), controls.pageSize),
        body: request.method === 'POST' ? await request.json() : undefined,
      })
      if (answer instanceof Response) return answer
      return answer === undefined ? failure(404, `no ${path}`) : Response.json(answer)
    },
  }
}

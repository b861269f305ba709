import { failure, type SandboxService } from '../../../service.ts'
import { chainRows } from '../chain/chain-rows.ts'
import { findChain } from '../chain/find-chain.ts'

export type ExplorerControls = {
  /** So many of the next broadcasts are taken, but nobody hears of it. */
  lostAnswers: number
  /** Runs before each answer, and may give another one in its place. */
  interrupt?: (path: string) => Response | undefined
}

/** The wallet maker's explorer, which is also the node of its chains. */
export function createExplorerService(): SandboxService & { controls: ExplorerControls } {
  const controls: ExplorerControls = { lostAnswers: 0 }
  return {
    name: 'evm-explorer',
    controls,
    async answer(request) {
      const { pathname, searchParams } = new URL(request.url)
      const [, explorerId, path = ''] = /^\/blockchain\/v4\/(\w+)\/(.*)$/.exec(pathname) ?? []
      const row = chainRows.find(one => one.explorerId && one.explorerId === explorerId)
      if (!row) return failure(404, `no ${pathname} here`)
      const interruption = controls.interrupt?.(path)
      if (interruption) return interruption

      const [{ explorerRoutes }, { RefusedRequest }, chain] = await Promise.all([
        import('./explorer-routes.ts'),
        import('../chain/refusals.ts'),
        findChain(row.currencyId),
      ])
      await chain.keepTime()
      const route = explorerRoutes.find(one => one.path.test(path))
      const name = route?.path.exec(path)?.[1] ?? ''
      const query = Object.fromEntries(searchParams)
      const body = request.method === 'POST' ? await request.json() : undefined
      try {
        const answer = await route?.answer(chain, { name, query, body })
        if (answer === undefined) return failure(404, `no ${path}`)
        if (path === 'tx/send' && controls.lostAnswers > 0) {
          controls.lostAnswers--
          return failure(502, 'Bad gateway')
        }
        return Response.json(answer)
      } catch (error) {
        if (error instanceof RefusedRequest) return failure(400, error.message)
        throw error
      }
    },
  }
}

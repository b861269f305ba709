import { jsonService, type SandboxService } from '../../service.ts'
import { LIFETIME, Refusal, type TezosChain } from './chain.ts'
import type { Content } from './run.ts'

const refuse = (id: string): Response => Response.json([{ kind: 'temporary', id }], { status: 500 })

/** The part of a node's interface that the wallet uses. */
export function createNodeService(chain: TezosChain): SandboxService {
  const head = '/chains/main/blocks/head'
  const service = jsonService('tezos-node', {
    [`${head}~2/header`]: () => {
      const latest = chain.getBlock()?.level ?? 1
      return { ...chain.getBlock(Math.max(1, latest - 2)), chain_id: 'NetXdQprcVkpaWU' }
    },
    [`${head}/header`]: () => ({ ...chain.getBlock(), chain_id: 'NetXdQprcVkpaWU' }),
    [`${head}~:age/operation_hashes/3`]: ({ age }) => {
      const level = (chain.getBlock()?.level ?? 0) - Number(age)
      const found = chain.listRows().filter(row => row.level === level)
      return [...new Set(found.map(({ hash }) => hash))]
    },
    [`${head}/context/constants`]: () => ({ max_operations_time_to_live: LIFETIME }),
    [`${head}/context/contracts/:address/counter`]: ({ address = '' }) => {
      const { accounts, counter } = chain.state()
      return String(accounts.get(address)?.counter ?? counter)
    },
    [`${head}/context/contracts/:address/manager_key`]: ({ address = '' }) =>
      chain.state().accounts.get(address)?.publicKey ?? null,
    [`${head}/helpers/scripts/simulate_operation`]: (_query, body) => {
      const { contents } = (body as { operation: { contents: Content[] } }).operation
      // Who has no coins is no account, and nothing is tried for them.
      if (!chain.state().accounts.has(contents[0]?.source ?? '')) {
        return refuse('proto.023-PtSeouLo.implicit.empty_implicit_contract')
      }
      const results = chain.simulate(contents)
      return {
        contents: contents.map((content, index) => ({
          ...content,
          metadata: { operation_result: results[index] },
        })),
      }
    },
    '/chains/main/mempool/pending_operations': () => ({ validated: chain.listWaiting() }),
    '/injection/operation': async (_query, body) => {
      try {
        return await chain.submit(String(body))
      } catch (thrown) {
        if (!(thrown instanceof Refusal)) throw thrown
        return refuse(thrown.message)
      }
    },
  })
  return {
    ...service,
    answer(request) {
      chain.keepTime()
      return service.answer(request)
    },
  }
}

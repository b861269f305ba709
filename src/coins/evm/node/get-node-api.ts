import { toError } from '#core/errors/typed-error.ts'
import {
  type EvmCurrencyConfig,
  isEtherscanLikeExplorer,
  isExternalNode,
  type Logger,
  NODE_SOURCE_KINDS,
  type NodeSourceKind,
} from '../config.ts'
import { createExplorerNodeApi } from './explorer-node.ts'
import { getExplorerProxyBlock, getExplorerProxyTransaction } from './explorer-proxy.ts'
import type { NodeApi } from './node-api.ts'
import { createRpcNodeApi } from './rpc-node.ts'

/** Whatever stands behind the chain's configuration. Holds no state, so it is made for each use. */
export function getNodeApi(config: EvmCurrencyConfig, logger: Logger): NodeApi {
  const node = isExternalNode(config.node)
    ? createRpcNodeApi(config, logger)
    : createExplorerNodeApi(config, config.node, logger)
  const sources = validateNodeSources(config.nodeSources ?? DEFAULT_NODE_SOURCES)
  return sources.includes('explorer-proxy') ? readThrough(sources, node, config, logger) : node
}

export function validateNodeSources(sources: readonly string[]): readonly NodeSourceKind[] {
  if (sources.length === 0) throw new Error('nodeSources: at least one source is required')
  const kinds = new Set<NodeSourceKind>()
  for (const source of sources) {
    const kind = NODE_SOURCE_KINDS.find(one => one === source)
    if (!kind) throw new Error(`nodeSources: invalid source "${source}"`)
    if (kinds.has(kind)) throw new Error(`nodeSources: duplicate source "${source}"`)
    kinds.add(kind)
  }
  return Object.freeze([...kinds])
}

const DEFAULT_NODE_SOURCES = validateNodeSources(['node'])

type Reads = Pick<NodeApi, 'getBlockByHeight' | 'getTransaction'>
type Source = { [Name in keyof Reads]: (...args: Parameters<Reads[Name]>) => Promise<unknown> }

function readThrough(
  sources: readonly NodeSourceKind[],
  node: NodeApi,
  { explorer }: EvmCurrencyConfig,
  logger: Logger,
): NodeApi {
  if (!isEtherscanLikeExplorer(explorer)) return node
  const proxy = { uri: explorer.uri, logger }
  const all: Record<NodeSourceKind, Source> = {
    node,
    'explorer-proxy': {
      getBlockByHeight: async height =>
        typeof height === 'number' ? getExplorerProxyBlock(proxy, height) : null,
      getTransaction: hash => getExplorerProxyTransaction(proxy, hash),
    },
  }
  const chosen = sources.map(kind => all[kind])
  return {
    ...(sources.includes('node') ? node : refuseAll(node)),
    getBlockByHeight: (...args) =>
      firstAnswer(chosen.map(source => () => source.getBlockByHeight(...args))) as never,
    getTransaction: (...args) =>
      firstAnswer(chosen.map(source => () => source.getTransaction(...args))) as never,
  }
}

async function firstAnswer(questions: (() => Promise<unknown>)[]): Promise<unknown> {
  let failure = new Error('The explorer has no answer')
  for (const question of questions) {
    try {
      const answer = await question()
      if (answer) return answer
    } catch (error) {
      failure = toError(error)
    }
  }
  throw failure
}

const optionalMembers = ['getBlockReceipts', 'traceBlockErigon', 'traceBlockGeth']

function refuseAll(node: NodeApi): NodeApi {
  const names = Object.keys(node).filter(name => !optionalMembers.includes(name))
  const refuse = (name: string) => async () => {
    throw new Error(`EVM ${name}: not supported by explorer proxy`)
  }
  return Object.fromEntries(names.map(name => [name, refuse(name)])) as unknown as NodeApi
}

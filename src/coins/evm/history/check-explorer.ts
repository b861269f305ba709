import { checkChain } from '#core/network/right-chain.ts'
import {
  type EvmCurrencyConfig,
  isEtherscanLikeExplorer,
  isExternalNode,
  type Logger,
} from '../config.ts'
import { describeChain } from '../node/describe-chain.ts'
import { getExplorerProxyBlock } from '../node/explorer-proxy.ts'
import { createRpcNodeApi } from '../node/rpc-node.ts'

/** So far behind the newest one, all have the same block. */
const SETTLED = 100

/**
 * An explorer of another chain would show that one's history. It does not say which chain it has, but
 * most of them give a block, and the node has the same one or not.
 */
export async function checkExplorer(config: EvmCurrencyConfig, logger: Logger): Promise<void> {
  const { explorer, node: nodeConfig, chainId } = config
  if (!isEtherscanLikeExplorer(explorer) || !isExternalNode(nodeConfig)) return
  const { uri } = explorer
  await checkChain({
    address: uri,
    expected: describeChain(chainId),
    async askNode() {
      const node = createRpcNodeApi(config, logger)
      const newest = await node.getBlockByHeight('latest')
      const height = Math.max(1, newest.height - SETTLED)
      const [own, other] = await Promise.all([
        node.getBlockByHeight(height),
        getExplorerProxyBlock({ uri, logger }, height),
      ])
      return other && other.hash.toLowerCase() !== own.hash.toLowerCase()
        ? 'another network'
        : undefined
    },
  })
}

import type { Hex } from 'viem'
import { z } from 'zod'
import { defineContextLoader, filledHexSchema, type LoaderTools } from '../core/context-loader.ts'
import { ROUTER_EXECUTE_SELECTOR, readRouterTokens } from './router-calls.ts'
import { loadTokens } from './token-loaders.ts'

/** The tokens of a swap over the Universal Router. Serves the plugin that reads these calls. */
export function routerLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'UniswapContextLoader',
    types: ['ETHEREUM_TOKEN'],
    input: z.object({
      data: filledHexSchema,
      selector: z.literal(ROUTER_EXECUTE_SELECTOR),
      chainId: z.number(),
    }),
    async load({ data, chainId }, logger) {
      try {
        const addresses = readRouterTokens(data as Hex, chainId) ?? []
        return loadTokens(tools, chainId, addresses)
      } catch (error) {
        logger.debug('the call cannot be read', { data: { error } })
        return []
      }
    },
  })
}

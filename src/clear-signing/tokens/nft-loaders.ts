import { z } from 'zod'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import {
  defineContextLoader,
  defineFieldLoader,
  filledHexSchema,
  type LoaderTools,
} from '../core/context-loader.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'
import { ERC721_SELECTORS, ERC1155_SELECTORS } from './token-selectors.ts'

type Collection = { chainId: number; address: string }

const source = 'HttpNftDataSource'
const payloadSchema = z.object({ payload: z.string().min(1) })

/** Which plugin of the device reads a call of the collection. */
async function getPluginPayload(
  tools: LoaderTools,
  { chainId, address, selector }: Collection & { selector: string },
): Promise<string> {
  return readPayload(tools, [chainId, 'contracts', address, 'plugin-selector', selector], {
    failed: `${source}: Failed to fetch set plugin payload`,
    missing: `${source}: unexpected empty response`,
  })
}

async function getCollectionPayload(tools: LoaderTools, { chainId, address }: Collection) {
  return readPayload(tools, [chainId, 'contracts', address], {
    failed: `${source}: Failed to fetch nft informations`,
    missing: `${source}: no nft metadata`,
  })
}

async function readPayload(
  { config, ask }: LoaderTools,
  path: (string | number)[],
  { failed, missing }: { failed: string; missing: string },
): Promise<string> {
  const url = config.metadataServiceDomain.url
  const answer = await ask({ url, path: ['v1', 'ethereum', ...path] }).catch(failWith(failed))
  return readAnswer(answer, payloadSchema, { empty: failed, invalid: missing }).payload
}

const selectors: readonly string[] = [
  ...Object.values(ERC721_SELECTORS),
  ...Object.values(ERC1155_SELECTORS),
]

export function nftLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'NftContextLoader',
    types: ['ETHEREUM_PLUGIN', 'ETHEREUM_NFT'],
    input: z.object({
      to: filledHexSchema,
      selector: z.string().refine(selector => selectors.includes(selector)),
      chainId: z.number(),
    }),
    async load({ to: address, selector, chainId }): Promise<ClearSignContext[]> {
      const plugin = await getPluginPayload(tools, { chainId, address, selector })
      const collection = await getCollectionPayload(tools, { chainId, address })
      return [
        { type: 'ETHEREUM_PLUGIN', payload: plugin },
        { type: 'ETHEREUM_NFT', payload: collection },
      ]
    },
  })
}

export function nftFieldLoader(tools: LoaderTools) {
  return defineFieldLoader({
    type: 'ETHEREUM_NFT',
    field: z.object({ chainId: z.number(), address: z.string() }),
    load: async collection => ({
      type: 'ETHEREUM_NFT',
      payload: await getCollectionPayload(tools, collection),
    }),
  })
}

import { z } from 'zod'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import {
  defineContextLoader,
  defineFieldLoader,
  deviceModelSchema,
  filledHexSchema,
  type LoaderTools,
  toErrorContext,
} from '../core/context-loader.ts'
import { signedDescriptorSchema } from '../core/signed-payload.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'
import { ERC20_SELECTORS } from './token-selectors.ts'

type Token = { chainId: number; address: string }

const source = 'HttpTokenDataSource'

/** Address, decimals and chain id: what follows the ticker in a descriptor. */
const FIXED_LENGTH = 20 + 4 + 4

/** Ticker, address, decimals and chain of a token, signed, in hexadecimal. */
export async function getTokenPayload(
  { config: { cal }, ask }: LoaderTools,
  { chainId, address }: Token,
): Promise<string> {
  const answer = await ask({
    url: cal.url,
    path: ['tokens'],
    params: {
      contract_address: address,
      chain_id: chainId,
      output: 'descriptor',
      ref: `branch:${cal.branch}`,
    },
  }).catch(failWith(`${source}: Failed to fetch token informations`))
  const schema = z.tuple([z.object({ descriptor: signedDescriptorSchema(cal.mode) })], z.unknown())
  const [{ descriptor }] = readAnswer(
    answer,
    schema.refine(([token]) => token.descriptor.data.length / 2 >= FIXED_LENGTH),
    { invalid: `${source}: no token metadata for address ${address} on chain ${chainId}` },
  )
  const tickerLength = descriptor.data.length / 2 - FIXED_LENGTH
  return tickerLength.toString(16).padStart(2, '0') + descriptor.data + descriptor.signature
}

async function loadToken(tools: LoaderTools, token: Token): Promise<ClearSignContext> {
  return { type: 'ETHEREUM_TOKEN', payload: await getTokenPayload(tools, token) }
}

/** An unknown token costs only its own context. */
export function loadTokens(tools: LoaderTools, chainId: number, addresses: readonly string[]) {
  return Promise.all(
    addresses.map(address => loadToken(tools, { chainId, address }).catch(toErrorContext)),
  )
}

const selectors: readonly string[] = Object.values(ERC20_SELECTORS)

export function tokenLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'TokenContextLoader',
    types: ['ETHEREUM_TOKEN'],
    input: z.object({
      to: filledHexSchema,
      selector: z.string().refine(selector => selectors.includes(selector)),
      chainId: z.number(),
    }),
    load: async ({ to, chainId }) => [await loadToken(tools, { chainId, address: to })],
  })
}

export function tokenFieldLoader(tools: LoaderTools) {
  return defineFieldLoader({
    type: 'ETHEREUM_TOKEN',
    field: z.object({
      chainId: z.number(),
      address: z.string(),
      deviceModelId: deviceModelSchema,
    }),
    async load({ deviceModelId, ...token }) {
      const [payload, certificate] = await Promise.all([
        getTokenPayload(tools, token),
        tools.loadCertificate({ ...signingKeys.erc20, targetDevice: deviceModelId }),
      ])
      return { type: 'ETHEREUM_TOKEN', payload, certificate }
    },
  })
}

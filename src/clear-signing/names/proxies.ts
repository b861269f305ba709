import { z } from 'zod'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { ClearSignContextSuccess } from '../core/clear-sign-context.ts'
import {
  defineFieldLoader,
  deviceModelSchema,
  type LoaderTools,
  type SigningKey,
} from '../core/context-loader.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'

type ProxyRequest = {
  chainId: number
  proxyAddress: string
  calldata: string
  /** Only a statement for a challenge is accepted by the device. */
  challenge: string
}

/** The signed statement of which contract does the work behind a proxy. */
export type ProxyImplementation = SigningKey & {
  implementationAddress: string
  signedDescriptor: string
}

type ProxySource = (tools: LoaderTools, request: ProxyRequest) => Promise<ProxyImplementation>

const delegate: ProxySource = async (
  { config, ask },
  { chainId, proxyAddress, calldata, challenge },
) => {
  const source = 'HttpProxyDataSource'
  const place = `for proxy ${proxyAddress} on chain ${chainId}`
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'ethereum', chainId, 'contract', 'proxy', 'delegate'],
    data: { proxy: proxyAddress, data: calldata, challenge },
    isQuestion: true,
  }).catch(failWith(`${source}: Failed to fetch delegate proxy`))
  const schema = z.object({ addresses: z.array(z.string()), signedDescriptor: z.string() })
  const { addresses, signedDescriptor } = readAnswer(answer, schema, {
    empty: `${source}: No data received ${place}`,
    invalid: `${source}: Invalid proxy delegate call response format ${place}`,
  })
  const [implementationAddress] = addresses
  if (!implementationAddress) throw failure(`${source}: No implementation address found ${place}`)
  return { implementationAddress, signedDescriptor, ...signingKeys.trustedName }
}

const safeGateway: ProxySource = async ({ config, ask }, { chainId, proxyAddress, challenge }) => {
  const source = 'HttpSafeProxyDataSource'
  const place = `for proxy ${proxyAddress} on chain ${chainId}`
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v3', 'ethereum', chainId, 'contract', 'proxy', proxyAddress],
    params: { challenge, resolver: 'SAFE_GATEWAY' },
  }).catch(failWith(`${source}: Failed to fetch safe proxy implementation`))
  return readAnswer(answer, safeProxySchema, {
    empty: `${source}: No data received ${place}`,
    invalid: `${source}: Invalid safe proxy response format ${place}`,
  })
}

const safeProxySchema = z
  .object({
    proxyAddress: z.string(),
    implementationAddress: z.string(),
    standard: z.string(),
    signedDescriptor: z.string(),
    providedBy: z.string(),
    keyId: z.string(),
    keyUsage: z.string(),
  })
  .transform(({ implementationAddress, signedDescriptor, keyId, keyUsage }) => ({
    implementationAddress,
    signedDescriptor,
    keyId,
    keyUsage,
  }))

const proxySources = { delegate, safeGateway }

export const getProxyImplementation: ProxySource = (tools, request) =>
  proxySources[tools.config.proxySource](tools, request)

export function proxyFieldLoader(tools: LoaderTools) {
  return defineFieldLoader({
    type: 'ETHEREUM_PROXY_INFO',
    field: z.object({
      chainId: z.number(),
      proxyAddress: z.string(),
      calldata: z.string(),
      challenge: z.string(),
      deviceModelId: deviceModelSchema,
    }),
    load: async ({ deviceModelId, ...request }) =>
      describeProxy(tools, deviceModelId, await getProxyImplementation(tools, request)),
  })
}

export async function describeProxy(
  { loadCertificate }: LoaderTools,
  targetDevice: string,
  { signedDescriptor, keyId, keyUsage }: ProxyImplementation,
): Promise<ClearSignContextSuccess<'ETHEREUM_PROXY_INFO'>> {
  return {
    type: 'ETHEREUM_PROXY_INFO',
    payload: signedDescriptor,
    certificate: await loadCertificate({ keyId, keyUsage, targetDevice }),
  }
}

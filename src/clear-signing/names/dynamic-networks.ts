import { z } from 'zod'
import { signingKeys } from '../certificates/signing-keys.ts'
import { type ClearSignContext, DYNAMIC_NETWORK_CONTEXT_TYPES } from '../core/clear-sign-context.ts'
import {
  ableDeviceModelSchema,
  defineContextLoader,
  type LoaderTools,
} from '../core/context-loader.ts'
import { appendSignatureToPayload, SIGNATURE_TAG } from '../core/signed-payload.ts'

const networkSchema = z.object({
  id: z.string(),
  /** By the name of the device, in any case. */
  descriptors: z.record(
    z.string(),
    z.object({
      data: z.string(),
      descriptorType: z.string(),
      descriptorVersion: z.string(),
      signatures: z.object({ prod: z.string(), test: z.string() }),
    }),
  ),
  icons: z.record(z.string(), z.unknown()).optional(),
})

/** Name and icon of a network that the device app does not know by itself. */
export function dynamicNetworkLoader(tools: LoaderTools) {
  const { loadCertificate, config } = tools
  return defineContextLoader({
    name: 'DynamicNetworkContextLoader',
    types: DYNAMIC_NETWORK_CONTEXT_TYPES,
    input: z.object({ chainId: z.number(), deviceModelId: ableDeviceModelSchema }),
    async load({ chainId, deviceModelId }, logger) {
      const [network, certificate] = await Promise.all([
        getNetwork(tools, chainId).catch(error => {
          logger.debug('no network descriptor', { data: { chainId, error } })
          return undefined
        }),
        loadCertificate({ ...signingKeys.network, targetDevice: deviceModelId }),
      ])
      const [device, descriptor] = findByDevice(network?.descriptors, deviceModelId) ?? []
      const signature = descriptor?.signatures[config.cal.mode]
      if (!descriptor || !signature) return []
      const contexts: ClearSignContext[] = [
        {
          type: 'ETHEREUM_DYNAMIC_NETWORK',
          payload: appendSignatureToPayload(descriptor.data, signature, SIGNATURE_TAG),
          certificate,
        },
      ]
      const icon = device && network?.icons?.[device]
      if (icon && typeof icon === 'string')
        contexts.push({ type: 'ETHEREUM_DYNAMIC_NETWORK_ICON', payload: icon })
      return contexts
    },
  })
}

async function getNetwork({ config, ask }: LoaderTools, chainId: number) {
  const answer = await ask({
    url: config.cal.url,
    path: ['networks'],
    params: { output: 'id,descriptors,icons', chain_id: chainId },
  })
  const [network] = z.array(z.unknown()).parse(answer)
  if (!network) throw new Error(`Network configuration not found for chain ID: ${chainId}`)
  const { data, error } = networkSchema.safeParse(network)
  if (error)
    throw new Error(`Invalid network configuration response for chain ID: ${chainId}`, {
      cause: error,
    })
  return data
}

function findByDevice<T>(byName: Record<string, T> = {}, model: string): [string, T] | undefined {
  return Object.entries(byName).find(([name]) => name.toLowerCase() === model.toLowerCase())
}

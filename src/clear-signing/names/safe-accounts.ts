import { z } from 'zod'
import {
  type ContextLoader,
  defineContextLoader,
  deviceModelSchema,
  filledHexSchema,
  type LoaderTools,
} from '../core/context-loader.ts'
import { failWith, readAnswer } from '../core/signing-services.ts'

const source = 'HttpSafeAccountDataSource'
const types = ['ETHEREUM_SAFE', 'ETHEREUM_SIGNER'] as const

const descriptorSchema = z.object({
  signedDescriptor: z.string(),
  keyId: z.string(),
  keyUsage: z.string(),
})
const safeAccountSchema = z.object({
  accountDescriptor: descriptorSchema,
  signersDescriptor: descriptorSchema,
})

const inputSchema = z.object({
  safeContractAddress: filledHexSchema,
  chainId: z.number(),
  deviceModelId: deviceModelSchema,
  challenge: z.string().min(1),
})

/** A multi-signature account and who signs for it. Takes part only when nothing else is wanted. */
export function safeAddressLoader(tools: LoaderTools): ContextLoader {
  const loader = defineContextLoader({
    name: 'SafeAddressLoader',
    types: [],
    input: inputSchema,
    load: input => loadSafeAccount(tools, input),
  })
  return {
    ...loader,
    canHandle: (input, expectedTypes) =>
      expectedTypes.every(type => types.some(own => own === type)) &&
      loader.canHandle(input, expectedTypes),
  }
}

async function loadSafeAccount(
  { config, ask, loadCertificate }: LoaderTools,
  { safeContractAddress, chainId, deviceModelId, challenge }: z.infer<typeof inputSchema>,
) {
  const answer = await ask({
    url: config.metadataServiceDomain.url,
    path: ['v2', 'ethereum', chainId, 'safe', 'account', safeContractAddress],
    params: { challenge },
  }).catch(failWith(`${source}: Failed to fetch safe account descriptors`))
  const { accountDescriptor, signersDescriptor } = readAnswer(answer, safeAccountSchema, {
    empty: `${source}: unexpected empty response`,
    invalid: `${source}: invalid safe account response format`,
  })
  const descriptors = [accountDescriptor, signersDescriptor] as const
  return Promise.all(
    types.map(async (type, index) => {
      const { signedDescriptor, ...key } = descriptors[index as 0 | 1]
      const certificate = await loadCertificate({ ...key, targetDevice: deviceModelId })
      return { type, payload: signedDescriptor, certificate }
    }),
  )
}

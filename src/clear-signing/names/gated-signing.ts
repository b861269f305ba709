import { z } from 'zod'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { toError } from '#core/errors/typed-error.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { ClearSignContextSuccess } from '../core/clear-sign-context.ts'
import {
  defineContextLoader,
  deviceModelSchema,
  filledHexSchema,
  type LoaderTools,
} from '../core/context-loader.ts'
import {
  appendSignatureToPayload,
  SIGNATURE_TAG,
  signedDescriptorSchema,
} from '../core/signed-payload.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import { getSchemaHash, getVerifyingContract, typedMessageSchema } from '../core/typed-message.ts'
import { describeProxy, getProxyImplementation } from './proxies.ts'

const source = 'GatedDescriptorDataSource'

type GatedContent = {
  chainId: number
  contractAddress: string
  /** The hash of a message's schema, or the selector of a call. */
  content: string
}

/**
 * What allows the signature for a contract that the device keeps behind a gate. Unverified: that it is
 * filed as calldata descriptors are.
 */
async function getGatedDescriptor(
  { config: { cal }, ask }: LoaderTools,
  { contractAddress, content, chainId }: GatedContent,
): Promise<string> {
  const answer = await ask({
    url: cal.url,
    path: ['dapps'],
    params: {
      output: 'gated_descriptors',
      chain_id: chainId,
      contracts: contractAddress,
      ref: `branch:${cal.branch}`,
    },
  }).catch(failWith(`${source}: Failed to fetch gated descriptors`))
  const schema = z.array(z.looseObject({ gated_descriptors: descriptorsSchema.optional() }))
  const records = readAnswer(answer, schema, { invalid: `${source}: Invalid response` })
  for (const { gated_descriptors: byContract } of records) {
    const signed = signedDescriptorSchema(cal.mode).safeParse(
      byContract?.[contractAddress]?.[content],
    )
    if (signed.data)
      return appendSignatureToPayload(signed.data.data, signed.data.signature, SIGNATURE_TAG)
  }
  throw failure(`${source}: No gated descriptor for contract ${contractAddress} and ${content}`)
}

const descriptorsSchema = z.record(z.string(), z.record(z.string(), z.unknown()))

export function gatedSigningLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'GatedSigningContextLoader',
    types: ['ETHEREUM_GATED_SIGNING'],
    input: z.object({
      to: filledHexSchema,
      selector: filledHexSchema,
      chainId: z.number(),
      deviceModelId: deviceModelSchema,
    }),
    async load({ to, selector, chainId, deviceModelId }, logger) {
      const call = { chainId, contractAddress: to.toLowerCase(), content: selector.toLowerCase() }
      try {
        return [await describeGate(tools, deviceModelId, await getGatedDescriptor(tools, call))]
      } catch (error) {
        // Most contracts have no gate.
        logger.debug('no gated descriptor', { data: { ...call, error } })
        return []
      }
    },
  })
}

export function gatedSigningTypedDataLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'GatedSigningTypedDataContextLoader',
    types: ['ETHEREUM_PROXY_INFO', 'ETHEREUM_GATED_SIGNING'],
    input: z.object({
      data: typedMessageSchema,
      chainId: z.number(),
      deviceModelId: deviceModelSchema,
      challenge: z.string(),
    }),
    async load({ data: message, chainId, deviceModelId, challenge }, logger) {
      const verifyingContract = getVerifyingContract(message)
      const schemaHash = getSchemaHash(message.types)
      const lookUp = (contractAddress: string) =>
        settle(getGatedDescriptor(tools, { contractAddress, content: schemaHash, chainId }))
      const direct = await lookUp(verifyingContract)
      if (!direct.error) return [await describeGate(tools, deviceModelId, direct.found)]

      const data = { verifyingContract, schemaHash, chainId, directError: direct.error.message }
      const proxy = await settle(
        getProxyImplementation(tools, {
          chainId,
          proxyAddress: verifyingContract,
          calldata: '0x',
          challenge,
        }),
      )
      if (proxy.error) {
        logger.warn('Direct gated descriptor lookup failed and proxy resolution failed', {
          data: { ...data, proxyError: proxy.error.message },
        })
        throw direct.error
      }
      const implementationAddress = withHexPrefix(proxy.found.implementationAddress.toLowerCase())
      const behind = await lookUp(implementationAddress)
      if (behind.error) {
        logger.warn('No gated descriptor found for proxy implementation address', {
          data: { ...data, implementationAddress, implError: behind.error.message },
        })
        throw direct.error
      }
      return Promise.all([
        describeProxy(tools, deviceModelId, proxy.found),
        describeGate(tools, deviceModelId, behind.found),
      ])
    },
  })
}

async function describeGate(
  { loadCertificate }: LoaderTools,
  targetDevice: string,
  payload: string,
): Promise<ClearSignContextSuccess<'ETHEREUM_GATED_SIGNING'>> {
  const certificate = await loadCertificate({ ...signingKeys.gatedSigning, targetDevice })
  return { type: 'ETHEREUM_GATED_SIGNING', payload, certificate }
}

type Settled<T> = { found: T; error?: undefined } | { error: Error }

async function settle<T>(job: Promise<T>): Promise<Settled<T>> {
  return job.then(
    found => ({ found }),
    error => ({ error: toError(error) }),
  )
}

import { z } from 'zod'
import { isHexaString, withHexPrefix } from '#core/encoding/hex.ts'
import { createLogger } from '#device/kit/logger.ts'
import { signingKeys } from '../certificates/signing-keys.ts'
import type { LoaderTools } from '../core/context-loader.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import {
  type TypedDataCalldataParamPresence,
  type TypedDataFilter,
  type TypedDataFilters,
  type TypedDataLoader,
  type TypedDataRequest,
  VERIFYING_CONTRACT_TOKEN_INDEX,
} from '../core/typed-data-filters.ts'
import {
  getMessageChainId,
  getSchemaHash,
  getVerifyingContract,
  readMessageValues,
  type TypedMessage,
} from '../core/typed-message.ts'
import { describeProxy, getProxyImplementation } from '../names/proxies.ts'
import { getTokenPayload } from '../tokens/token-loaders.ts'
import { type TypedDataDescriptor, typedDataDescriptorSchema } from './typed-data-descriptor.ts'

const source = 'TypedDataContextLoader'
const logger = createLogger(['ContextModule', source])

/** How the device shows a typed message, field by field. */
export function createTypedDataLoader(tools: LoaderTools): TypedDataLoader {
  return async request => {
    const { message, deviceModelId } = request
    const { descriptor, proxy } = await findDescriptor(tools, request)
    const { contractName, fields } = descriptor
    const [tokens, certificate] = await Promise.all([
      findTokens(tools, message, fields),
      tools.loadCertificate({ ...signingKeys.calldata, targetDevice: deviceModelId }),
    ])
    return {
      messageInfo: {
        displayName: contractName.label,
        filtersCount: fields.length,
        signature: contractName.signatures,
      },
      filters: Object.fromEntries(fields.map(filter => [filter.path, filter])),
      tokens,
      trustedNamesAddresses: findNamedAddresses(message, fields),
      calldatas: describeCalls(descriptor),
      proxy,
      certificate,
    }
  }
}

type Described = { descriptor: TypedDataDescriptor; proxy?: TypedDataFilters['proxy'] }

/** A proxy's own address is seldom described; the contract behind it may be. */
async function findDescriptor(
  tools: LoaderTools,
  { message, deviceModelId, challenge }: TypedDataRequest,
): Promise<Described> {
  const contract = getVerifyingContract(message)
  const chainId = getMessageChainId(message)
  const descriptor = await getDescriptor(tools, message, contract)
  if (descriptor) return { descriptor }

  const refusal = `${source}: no filters for contract ${contract}`
  if (!challenge || chainId === undefined) throw failure(refusal)
  const proxy = await getProxyImplementation(tools, {
    chainId,
    proxyAddress: contract,
    calldata: '0x',
    challenge,
  }).catch(failWith(refusal))
  const implementation = withHexPrefix(proxy.implementationAddress.toLowerCase())
  const behind = await getDescriptor(tools, message, implementation)
  if (!behind) throw failure(refusal)
  return { descriptor: behind, proxy: await describeProxy(tools, deviceModelId, proxy) }
}

async function getDescriptor(
  { config: { cal }, ask }: LoaderTools,
  message: TypedMessage,
  contract: string,
): Promise<TypedDataDescriptor | undefined> {
  const answer = await ask({
    url: cal.url,
    path: ['dapps'],
    params: {
      output: 'eip712_signatures',
      eip712_signatures_version: 'v2',
      chain_id: getMessageChainId(message),
      contracts: contract,
    },
  }).catch(failWith(`${source}: Failed to fetch filters`))
  const records = readAnswer(answer, z.array(z.unknown()), {
    invalid: `${source}: Response is not an array`,
  })
  const schemaHash = getSchemaHash(message.types)
  const schema = z.object({
    eip712_signatures: z.object({
      [contract]: z.object({ [schemaHash]: typedDataDescriptorSchema(cal.mode) }),
    }),
  })
  const found = records.map(record => schema.safeParse(record).data).find(Boolean)
  return found?.eip712_signatures[contract]?.[schemaHash]
}

async function findTokens(
  tools: LoaderTools,
  message: TypedMessage,
  filters: TypedDataFilter[],
): Promise<Record<number, string>> {
  const chainId = getMessageChainId(message)
  if (chainId === undefined) return {}
  const addresses = new Map<number, string>()
  for (const filter of filters) {
    if (filter.type !== 'token' && filter.type !== 'amount') continue
    const isOwnContract = filter.tokenIndex === VERIFYING_CONTRACT_TOKEN_INDEX
    const address = isOwnContract
      ? getVerifyingContract(message)
      : filter.type === 'token' && readOneAddress(message, filter.path)
    if (address) addresses.set(filter.tokenIndex, address)
  }
  const tokens = await Promise.all(
    [...addresses].map(async ([index, address]) => {
      try {
        return [[index, await getTokenPayload(tools, { chainId, address })]]
      } catch (error) {
        logger.debug('the device shows a token by its address', { data: { address, error } })
        return []
      }
    }),
  )
  return Object.fromEntries(tokens.flat())
}

function findNamedAddresses(
  message: TypedMessage,
  filters: TypedDataFilter[],
): Record<string, string> {
  const named = filters
    .filter(({ type }) => type === 'trusted-name')
    .map(({ path }) => [path, readOneAddress(message, path)])
  return Object.fromEntries(named.filter(([, address]) => address))
}

/** Nothing when a list holds several: one description must not stand for another address. */
function readOneAddress(message: TypedMessage, path: string): string | undefined {
  const values = new Set(readMessageValues(message, path).map(value => String(value).toLowerCase()))
  const [address] = values
  return values.size === 1 && isHexaString(address) ? address : undefined
}

function describeCalls({ calldatas, fields }: TypedDataDescriptor): TypedDataFilters['calldatas'] {
  return Object.fromEntries(
    calldatas.map(({ index, signatures: signature, ...own }) => {
      const has = (type: TypedDataFilter['type']) =>
        fields.some(
          field => field.type === type && 'calldataIndex' in field && field.calldataIndex === index,
        )
      const presenceOf = (
        type: TypedDataFilter['type'],
        isVerifyingContract = false,
      ): TypedDataCalldataParamPresence =>
        isVerifyingContract ? 'VerifyingContract' : has(type) ? 'Present' : 'None'
      const filter = {
        valueFlag: has('calldata-value'),
        calleeFlag: presenceOf('calldata-callee', own.isCalleeVerifyingContract),
        chainIdFlag: has('calldata-chain-id'),
        selectorFlag: has('calldata-selector'),
        amountFlag: has('calldata-amount'),
        spenderFlag: presenceOf('calldata-spender', own.isSpenderVerifyingContract),
        signature,
      }
      return [index, { filter }]
    }),
  )
}

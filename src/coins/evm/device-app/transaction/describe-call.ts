import { type Hex, toHex } from 'viem'
import type { GenericPath } from '#clear-signing/core/calldata-path.ts'
import {
  CLEAR_SIGN_CONTEXT_TYPES,
  type ClearSignContext,
  type ClearSignContextReference,
  type EthereumContextType,
  isEthereumClearSignContextSuccess,
} from '#clear-signing/core/clear-sign-context.ts'
import type { ContextInput } from '#clear-signing/core/context-input.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { hasCutOff } from '#clear-signing/core/undescribed.ts'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { EthereumContext } from '../commands/descriptors.ts'
import { readCallValues } from './calldata-values.ts'
import { getPayee, getSelector, type TransactionSubset } from './transaction-subset.ts'

/** Something that the device is told about a call. */
export type DescriptionStep = {
  type: EthereumContextType
  /** Some answers hold only for a challenge that the device gave just before. */
  load(getChallenge: () => Promise<string>): Promise<ClearSignContext>
}

export type CallDescription = {
  /** About its network and contract, and threats that were found. */
  surroundings: DescriptionStep[]
  /** What a descriptor says, which the device shows argument by argument; nothing without one. */
  words?: DescriptionStep[]
  /** For the app's own readers of well-known calls, when there is no descriptor that it takes. */
  stepsForReaders: DescriptionStep[]
  /** How many services failed to answer. */
  errorCount: number
  /** Whether one of them is only away for now. */
  isCutOff?: boolean
}

export type Describer = {
  contextModule: ContextModule
  deviceModelId: DeviceModelId
  /** Calls may hold calls, without end when someone means harm. */
  callsLeft: number
}

const logger = createLogger(['SignerEth', 'describeCall'])

const MOST_CALLS = 64
export function createDescriber(
  contextModule: ContextModule,
  deviceModelId: DeviceModelId,
): Describer {
  return { contextModule, deviceModelId, callsLeft: MOST_CALLS }
}

const aboutSurroundings: EthereumContextType[] = [
  'ETHEREUM_DYNAMIC_NETWORK',
  'ETHEREUM_DYNAMIC_NETWORK_ICON',
  'ETHEREUM_GATED_SIGNING',
  'ETHEREUM_TRANSACTION_CHECK',
]
const inWords: EthereumContextType[] = [
  'ETHEREUM_PROXY_INFO',
  'ETHEREUM_TRANSACTION_INFO',
  'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION',
]
const forReaders: EthereumContextType[] = [
  'ETHEREUM_EXTERNAL_PLUGIN',
  'ETHEREUM_PLUGIN',
  'ETHEREUM_TOKEN',
  'ETHEREUM_NFT',
]

// A name is asked for with a challenge, by a step of its own.
const expectedTypes = CLEAR_SIGN_CONTEXT_TYPES.filter(type => type !== 'ETHEREUM_TRUSTED_NAME')

export async function describeCall(
  describer: Describer,
  call: TransactionSubset,
  transaction?: Uint8Array,
): Promise<CallDescription> {
  const { contextModule, deviceModelId } = describer
  if (describer.callsLeft-- <= 0) throw new Error('The transaction holds too many calls')
  const input: ContextInput = { ...call, deviceModelId, transaction }
  const answers = await contextModule.getContexts(input, expectedTypes)
  const found = answers.filter(isEthereumClearSignContextSuccess)
  const pick = (types: EthereumContextType[]) =>
    types.flatMap(type => found.filter(one => one.type === type))
  const toSteps = (types: EthereumContextType[]) =>
    pick(types).map(context => toStep(describer, call, context))

  const isDescribed = found.some(({ type }) => type === 'ETHEREUM_TRANSACTION_INFO')
  // The app reads no call inside another one by itself.
  const isInner = !transaction
  const inWordsOf = async (contexts: EthereumContext[]) => {
    const steps: DescriptionStep[] = []
    for (const context of contexts) {
      steps.push(...explainValues(describer, call, context, found))
      steps.push(toStep(describer, call, context))
      for (const inner of readInnerCalls(call, context)) {
        const { surroundings, words = [] } = await describeCall(describer, inner)
        steps.push(...surroundings, ...words)
      }
    }
    return steps
  }
  const words = isDescribed
    ? await inWordsOf(pick(inWords)).catch(error => {
        // A call inside that cannot be read leaves the whole unread.
        if (isInner) throw error
        logger.warn('The descriptor does not fit the call', { data: { error } })
        return undefined
      })
    : undefined

  const stepsForReaders = isInner ? [] : toSteps(forReaders)
  if (!isInner && call.to) {
    stepsForReaders.push(
      findName(describer, call, { address: getPayee(call), types: ['eoa'], sources: ['ens'] }),
    )
  }
  return {
    surroundings: toSteps(aboutSurroundings),
    words,
    stepsForReaders,
    errorCount: answers.filter(({ type }) => type === 'ERROR').length,
    isCutOff: hasCutOff(answers),
  }
}

function toStep(
  { contextModule, deviceModelId }: Describer,
  call: TransactionSubset,
  context: EthereumContext,
): DescriptionStep {
  const { type } = context
  if (type !== 'ETHEREUM_PROXY_INFO' || !call.to) return { type, load: async () => context }
  // Found without a challenge, it only says that there is a proxy.
  const { chainId, to: proxyAddress, data: calldata } = call
  return {
    type,
    load: async getChallenge =>
      contextModule.getFieldContext(
        { chainId, proxyAddress, calldata, deviceModelId, challenge: await getChallenge() },
        type,
      ),
  }
}

/** What the device needs to show the values of a field in words: tokens, names and the like. */
function explainValues(
  describer: Describer,
  call: TransactionSubset,
  context: EthereumContext,
  found: EthereumContext[],
): DescriptionStep[] {
  const reference = getReference(context)
  if (!reference || reference.type === 'CALLDATA') return []
  if (reference.type === 'ENUM') {
    const values = readCallValues(call, reference.valuePath).map(value => BigInt(toHex(value)))
    return found
      .filter(
        one =>
          one.type === 'ETHEREUM_ENUM' &&
          one.id === reference.id &&
          values.includes(BigInt(one.value)),
      )
      .map(one => ({ type: one.type, load: async () => one }))
  }
  const addresses = reference.valuePath
    ? readAddresses(call, reference.valuePath)
    : [reference.value]
  return [...new Set(addresses)].map(address => {
    if (reference.type === 'TRUSTED_NAME') {
      const { types, sources } = reference
      return findName(describer, call, { address, types, sources })
    }
    const type = `ETHEREUM_${reference.type}` as const
    const { contextModule, deviceModelId } = describer
    // Asked at once, so that the answers arrive while the device is told the rest.
    const answer = contextModule.getFieldContext(
      { chainId: call.chainId, address, deviceModelId },
      type,
    )
    return { type, load: () => answer }
  })
}

export function findName(
  { contextModule, deviceModelId }: Describer,
  { chainId }: TransactionSubset,
  name: { address: string; types: string[]; sources: string[] } | { domain: string },
): DescriptionStep {
  const type = 'ETHEREUM_TRUSTED_NAME'
  return {
    type,
    load: async getChallenge =>
      contextModule.getFieldContext(
        { ...name, chainId, deviceModelId, challenge: await getChallenge() },
        type,
      ),
  }
}

/** The calls that an argument of the call holds, as batches and multi-signature accounts do. */
function readInnerCalls(call: TransactionSubset, context: EthereumContext): TransactionSubset[] {
  const reference = getReference(context)
  if (reference?.type !== 'CALLDATA') return []
  const readAll = (path?: GenericPath) => (path ? readCallValues(call, path) : [])
  const callees = readAddresses(call, reference.callee)
  const [selectors, chainIds, amounts] = [
    reference.selector,
    reference.chainId,
    reference.amount,
  ].map(readAll)
  return readAll(reference.valuePath).map((value, index) => {
    const data = toHex(value)
    const [selector, chainId, amount] = [selectors, chainIds, amounts].map(list => list?.[index])
    return {
      data,
      to: callees[index] ?? call.to,
      chainId: chainId ? Number(toHex(chainId)) : call.chainId,
      // An argument fills its word from the left.
      selector: selector ? toHex(selector.slice(0, 4)) : getSelector(data),
      value: amount ? BigInt(toHex(amount)) : 0n,
      from: call.to,
    }
  })
}

function getReference(context: EthereumContext): ClearSignContextReference | undefined {
  return context.type === 'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION' ? context.reference : undefined
}

/** An address takes the last 20 bytes of its word. */
function readAddresses(call: TransactionSubset, path: GenericPath): Hex[] {
  return readCallValues(call, path).map(value => toHex(value.slice(-20)))
}

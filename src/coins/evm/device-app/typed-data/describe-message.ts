import type { ClearSignContextType } from '#clear-signing/core/clear-sign-context.ts'
import { isEthereumClearSignContextSuccess } from '#clear-signing/core/clear-sign-context.ts'
import type {
  TypedDataCalldataParamPresence,
  TypedDataFilter,
  TypedDataFilters,
} from '#clear-signing/core/typed-data-filters.ts'
import {
  getMessageChainId,
  getVerifyingContract,
  readMessageValues,
  type TypedMessage,
} from '#clear-signing/core/typed-message.ts'
import { isCutOff } from '#clear-signing/core/undescribed.ts'
import type { EthereumContext } from '../commands/descriptors.ts'
import { type Describer, type DescriptionStep, describeCall } from '../transaction/describe-call.ts'
import { getSelector } from '../transaction/transaction-subset.ts'

export type MessageDescription = {
  /** About network, contract and threats: told before the message. */
  surroundings: EthereumContext[]
  /** How the message itself is shown; nothing for most. */
  words?: MessageInWords
  errorCount: number
  /** As of a call. */
  isCutOff?: boolean
}
export type MessageInWords = {
  filters: TypedDataFilters
  /** What the calls inside the message do, by their index. */
  calls: Map<number, CallInMessage>
}
export type CallInMessage = { before: DescriptionStep[]; after: DescriptionStep[] }

const aboutSurroundings: ClearSignContextType[] = [
  'ETHEREUM_DYNAMIC_NETWORK',
  'ETHEREUM_DYNAMIC_NETWORK_ICON',
  'ETHEREUM_PROXY_INFO',
  'ETHEREUM_GATED_SIGNING',
  'ETHEREUM_TRANSACTION_CHECK',
]

export async function describeMessage(
  describer: Describer,
  message: TypedMessage,
  { challenge, from }: { challenge: string; from?: string },
): Promise<MessageDescription> {
  const { contextModule, deviceModelId } = describer
  const chainId = getMessageChainId(message)
  const findWords = async (): Promise<MessageInWords> => {
    const filters = await contextModule.getTypedDataFilters({ message, deviceModelId, challenge })
    const calls = new Map<number, CallInMessage>()
    for (const index of Object.keys(filters.calldatas).map(Number)) {
      calls.set(index, await describeInnerCall(describer, message, filters, index))
    }
    return { filters, calls }
  }
  let isWordless = false
  const [words, answers] = await Promise.all([
    findWords().catch(error => {
      isWordless = isCutOff(error)
      return undefined
    }),
    contextModule.getContexts(
      { data: message, chainId, deviceModelId, challenge, from },
      aboutSurroundings,
    ),
  ])
  return {
    surroundings: answers
      .filter(isEthereumClearSignContextSuccess)
      .filter(({ type }) => aboutSurroundings.includes(type)),
    words,
    errorCount: answers.filter(({ type }) => type === 'ERROR').length,
    isCutOff: isWordless,
  }
}

async function describeInnerCall(
  describer: Describer,
  message: TypedMessage,
  { filters, calldatas }: TypedDataFilters,
  index: number,
): Promise<CallInMessage> {
  const read = (type: TypedDataFilter['type']): string | undefined => {
    const filter = Object.values(filters).find(
      one => one.type === type && 'calldataIndex' in one && one.calldataIndex === index,
    )
    const values = filter ? readMessageValues(message, filter.path) : []
    // One description must not stand for the call of another element.
    return values.length === 1 ? String(values[0]) : undefined
  }
  const data = read('calldata-value')
  const callee = calldatas[index]?.filter.calleeFlag
  const to = isOwnContract(callee) ? getVerifyingContract(message) : read('calldata-callee')
  const chainId = Number(read('calldata-chain-id') ?? getMessageChainId(message))
  if (!data || !to || !Number.isSafeInteger(chainId)) return { before: [], after: [] }
  const selector = read('calldata-selector') ?? getSelector(data)
  const value = BigInt(read('calldata-amount') ?? 0)
  const call = { chainId, to, data, selector, value }
  const { surroundings, words = [] } = await describeCall(describer, call)
  const start = words.findIndex(({ type }) => type === 'ETHEREUM_TRANSACTION_INFO')
  return { before: [...surroundings, ...words.slice(0, start)], after: words.slice(start) }
}

const isOwnContract = (presence?: TypedDataCalldataParamPresence) =>
  presence === 'VerifyingContract'

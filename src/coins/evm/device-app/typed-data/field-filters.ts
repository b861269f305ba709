import type { ContextModule } from '#clear-signing/core/context-module.ts'
import {
  type TypedDataCalldataFilter,
  type TypedDataFilter,
  VERIFYING_CONTRACT_TOKEN_INDEX,
} from '#clear-signing/core/typed-data-filters.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'
import { provideContext, provideTokenRequest } from '../commands/descriptors.ts'
import { needFromApp } from '../commands/ethereum-request.ts'
import { getChallengeRequest } from '../commands/requests.ts'
import {
  discardPathRequest,
  showCalldataRequest,
  showFieldRequest,
} from '../commands/typed-data-requests.ts'
import type { DescriptionStep } from '../transaction/describe-call.ts'
import { provideSteps } from '../transaction/provide-steps.ts'
import type { MessageInWords } from './describe-message.ts'

/** The device keeps so many tokens; the next one takes the place of the oldest. */
const TOKEN_PLACES = 5

/** Tells the device how the fields of one message are shown, each just before its value. */
export function createFieldFilters(
  device: Pick<DeviceSessionAccess, 'sendCommand' | 'getDeviceModel'>,
  contextModule: ContextModule,
  chainId: number | undefined,
  { filters: described, calls }: MessageInWords,
) {
  const filters = new Map(Object.entries(described.filters))
  const tokenPlaces = new Map<number, number>()
  let nextPlace = 0
  const openCalls = new Map<number, { filtersLeft: number; after: DescriptionStep[] }>()

  async function provideToken(tokenIndex: number): Promise<void> {
    const descriptor = described.tokens[tokenIndex]
    if (!descriptor || tokenPlaces.has(tokenIndex)) return
    const place = await needFromApp(device, provideTokenRequest(descriptor))
    nextPlace = (place + 1) % TOKEN_PLACES
    tokenPlaces.set(tokenIndex, place)
  }

  /** A token that the device does not know takes a place, too. */
  function getTokenPlace(tokenIndex: number): number {
    // The device finds the message's own contract by itself.
    if (tokenIndex === VERIFYING_CONTRACT_TOKEN_INDEX) return tokenIndex
    const known = tokenPlaces.get(tokenIndex)
    if (known !== undefined) return known
    const place = nextPlace
    tokenPlaces.set(tokenIndex, place)
    nextPlace = (place + 1) % TOKEN_PLACES
    return place
  }

  async function provideName({
    path,
    types,
    sources,
  }: TypedDataFilter & { type: 'trusted-name' }): Promise<void> {
    const address = new Map(Object.entries(described.trustedNamesAddresses)).get(path)
    if (chainId === undefined || !address) return
    const challenge = await needFromApp(device, getChallengeRequest)
    const deviceModelId = device.getDeviceModel().id
    const field = { chainId, address, challenge, types, sources, deviceModelId }
    const name = await contextModule.getFieldContext(field, 'ETHEREUM_TRUSTED_NAME')
    if (name.type !== 'ETHEREUM_TRUSTED_NAME') return
    const result = await provideContext(device, name)
    if ('error' in result) throw result.error
  }

  async function openCall(index: number): Promise<void> {
    const open = openCalls.get(index)
    if (open) {
      open.filtersLeft--
      return
    }
    const filter = described.calldatas[index]?.filter
    if (!filter) return
    const { before, after } = calls.get(index) ?? { before: [], after: [] }
    await provideSteps(device, before)
    openCalls.set(index, { filtersLeft: countFilters(filter) - 1, after })
    await needFromApp(device, showCalldataRequest(index, filter))
  }

  async function show(filter: TypedDataFilter, isDiscarded = false): Promise<void> {
    if ('calldataIndex' in filter) await openCall(filter.calldataIndex)
    const place = 'tokenIndex' in filter ? getTokenPlace(filter.tokenIndex) : 0
    await needFromApp(device, showFieldRequest(filter, place, isDiscarded))
  }

  return {
    async announce(path: string): Promise<void> {
      const filter = filters.get(path)
      if (!filter) return
      if ('tokenIndex' in filter) await provideToken(filter.tokenIndex)
      if (filter.type === 'trusted-name') await provideName(filter)
      await show(filter)
    },

    /** What a call does can be told once all its parts are there. */
    async describeWholeCalls(): Promise<void> {
      for (const [index, { filtersLeft, after }] of openCalls) {
        if (filtersLeft > 0) continue
        await provideSteps(device, after)
        openCalls.delete(index)
      }
    },

    /** The device counts the filters, those for the elements of an empty list included. */
    async discardElements(path: string): Promise<void> {
      for (const filter of filters.values()) {
        if (!filter.path.startsWith(`${path}.[]`)) continue
        await needFromApp(device, discardPathRequest(filter.path))
        await show(filter, true)
      }
    },
  }
}

function countFilters(filter: TypedDataCalldataFilter): number {
  const { valueFlag, calleeFlag, chainIdFlag, selectorFlag, amountFlag, spenderFlag } = filter
  const flags = [valueFlag, chainIdFlag, selectorFlag, amountFlag]
  const places = [calleeFlag, spenderFlag].map(presence => presence === 'Present')
  return [...flags, ...places].filter(Boolean).length
}

import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { Certificate } from '#device/commands/load-certificate.ts'
import type { ClearSignContextSuccess } from './clear-sign-context.ts'
import type { TypedMessage } from './typed-message.ts'

/** Stands in the filters for the token that is the message's own verifying contract. */
export const VERIFYING_CONTRACT_TOKEN_INDEX = 255

/** Who a nested call goes to, or who may spend: a field of the message, or the contract itself. */
export type TypedDataCalldataParamPresence = 'None' | 'Present' | 'VerifyingContract'

export const CALLDATA_FILTER_TYPES = [
  'calldata-value',
  'calldata-callee',
  'calldata-chain-id',
  'calldata-selector',
  'calldata-amount',
  'calldata-spender',
] as const

/** How the device shows one field. Signatures and payloads are hexadecimal text. */
export type TypedDataFilter = { path: string; displayName: string; signature: string } & (
  | { type: 'raw' | 'datetime' }
  | { type: 'token' | 'amount'; tokenIndex: number }
  | {
      type: 'trusted-name'
      types: string[]
      sources: string[]
      /** Both lists as the device takes them. */
      typesAndSourcesPayload: string
    }
  | { type: (typeof CALLDATA_FILTER_TYPES)[number]; calldataIndex: number }
)

export type TypedDataCalldataFilter = {
  valueFlag: boolean
  calleeFlag: TypedDataCalldataParamPresence
  chainIdFlag: boolean
  selectorFlag: boolean
  amountFlag: boolean
  spenderFlag: TypedDataCalldataParamPresence
  signature: string
}

/** All that the device needs to show a typed message in words. */
export type TypedDataFilters = {
  messageInfo: { displayName: string; filtersCount: number; signature: string }
  /** By path. */
  filters: Record<string, TypedDataFilter>
  /** Token descriptors by the index that filters use. */
  tokens: Record<number, string>
  /** Whom the device may name, by path. */
  trustedNamesAddresses: Record<string, string>
  calldatas: Record<number, { filter: TypedDataCalldataFilter }>
  /** When the filters describe the contract behind the one that the message names. */
  proxy?: ClearSignContextSuccess<'ETHEREUM_PROXY_INFO'>
  certificate?: Certificate
}

export type TypedDataRequest = {
  message: TypedMessage
  deviceModelId: DeviceModelId
  /** Without it, nothing is looked for behind a proxy. */
  challenge?: string
}

/** Rejects when nothing describes the message. */
export type TypedDataLoader = (request: TypedDataRequest) => Promise<TypedDataFilters>

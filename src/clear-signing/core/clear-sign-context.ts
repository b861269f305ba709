import type { Certificate } from '#device/commands/load-certificate.ts'
import type { GenericPath } from './calldata-path.ts'
import type { SolanaPayloads } from './solana-payloads.ts'

const ethereumTypes = [
  'ETHEREUM_TOKEN',
  'ETHEREUM_NFT',
  'ETHEREUM_PLUGIN',
  'ETHEREUM_EXTERNAL_PLUGIN',
  'ETHEREUM_TRUSTED_NAME',
  'ETHEREUM_PROXY_INFO',
  'ETHEREUM_GATED_SIGNING',
  'ETHEREUM_TRANSACTION_CHECK',
  'ETHEREUM_TRANSACTION_INFO',
  'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION',
  'ETHEREUM_ENUM',
  'ETHEREUM_DYNAMIC_NETWORK',
  'ETHEREUM_DYNAMIC_NETWORK_ICON',
  'ETHEREUM_SAFE',
  'ETHEREUM_SIGNER',
] as const

const solanaTypes = [
  'SOLANA_TOKEN',
  'SOLANA_LIFI',
  'SOLANA_TRUSTED_NAME',
  'SOLANA_BASIC_TRUSTED_NAME',
  'SOLANA_TRANSACTION_CHECK',
  'SOLANA_INSTRUCTION_INFO',
  'SOLANA_ENUM_VARIANT',
  'SOLANA_TOKEN_INFO',
  'SOLANA_TOKEN_ACCOUNT_STATE',
  'SOLANA_ALT_RESOLUTION',
  'SOLANA_BASIC_FLOW_RULE',
] as const

export const CLEAR_SIGN_CONTEXT_TYPES = [
  'ERROR',
  ...ethereumTypes,
  ...solanaTypes,
  'TRON_TOKEN',
  'CONCORDIUM_ACCOUNT_OWNERSHIP',
] as const

export type ClearSignContextType = (typeof CLEAR_SIGN_CONTEXT_TYPES)[number]
export type EthereumContextType = (typeof ethereumTypes)[number]
export type SolanaContextType = (typeof solanaTypes)[number]

/** What the device needs to know about a network before it shows an address on it. */
export const DYNAMIC_NETWORK_CONTEXT_TYPES = [
  'ETHEREUM_DYNAMIC_NETWORK',
  'ETHEREUM_DYNAMIC_NETWORK_ICON',
] as const satisfies readonly ClearSignContextType[]

/** Descriptors travel as hexadecimal text unless their chain has a form of its own. */
type Payloads = Record<Exclude<ClearSignContextType, 'ERROR' | SolanaContextType>, string> &
  SolanaPayloads

/** What else the signer must fetch to show the value that a field description points at. */
export type ClearSignContextReference =
  | ({ type: 'TOKEN' | 'NFT' } & (
      | { valuePath: GenericPath; value?: undefined }
      | { value: string; valuePath?: undefined }
    ))
  | { type: 'TRUSTED_NAME'; valuePath: GenericPath; types: string[]; sources: string[] }
  | { type: 'ENUM'; valuePath: GenericPath; id: number }
  | {
      type: 'CALLDATA'
      valuePath: GenericPath
      callee: GenericPath
      selector?: GenericPath
      amount?: GenericPath
      spender?: GenericPath
      chainId?: GenericPath
    }

type Extras = {
  /** The enumeration, and which of its values this entry names. */
  ETHEREUM_ENUM: { id: number; value: number }
  ETHEREUM_TRANSACTION_FIELD_DESCRIPTION: { reference?: ClearSignContextReference }
}

/** Something signed that lets the device show what it signs. */
export type ClearSignContextSuccess<Type extends keyof Payloads = keyof Payloads> = {
  [One in Type]: {
    type: One
    payload: Payloads[One]
    /** Of the key that signed the payload; the device gets it first. */
    certificate?: Certificate
  } & (One extends keyof Extras ? Extras[One] : unknown)
}[Type]

export type ClearSignContextError = { type: 'ERROR'; error: Error }

export type ClearSignContext = ClearSignContextSuccess | ClearSignContextError

export function isEthereumClearSignContextSuccess(
  context: ClearSignContext,
): context is ClearSignContextSuccess<EthereumContextType> {
  return context.type.startsWith('ETHEREUM_')
}

export function isSolanaContextSuccess(
  context: ClearSignContext,
): context is ClearSignContextSuccess<SolanaContextType> {
  return context.type.startsWith('SOLANA_')
}

import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { TypedMessage } from './typed-message.ts'

/** What is about to be signed. Every loader takes what it needs and steps aside without it. */
export type ContextInput = {
  /** Certificates and some descriptors are made for one model. */
  deviceModelId?: DeviceModelId
  /** Just issued by the device; descriptors that hold for one request are bound to it. */
  challenge?: string
} & EthereumInput &
  SolanaInput & {
    /** Tron: the raw part of the transaction. */
    rawTransaction?: Uint8Array
    /** Concordium: whose account it is. */
    publicKey?: string
    address?: string
  }

type EthereumInput = {
  chainId?: number
  /** Contract or recipient. */
  to?: string
  /** Calldata in hexadecimal, or a typed message. */
  data?: string | TypedMessage
  /** "0x" and the first four bytes of the calldata. */
  selector?: string
  /** Who signs. */
  from?: string
  /** Without its signature. */
  transaction?: Uint8Array
  safeContractAddress?: string
}

type SolanaInput = {
  network?: string
  tokenAddress?: string
  /** The token account that the transaction opens for a wallet. */
  createATA?: { address: string; mintAddress: string }
  mintAddress?: string
  tokenInternalId?: string
  templateId?: string
  mints?: string[]
  programIds?: string[]
  instructions?: { programId: string; discriminator?: string }[]
  selections?: { programId: string; enumId: string; variantIndex: number }[]
  requests?: (
    | { altAddress: string; entryIndex: number; challenge: string }
    | { tokenAccount: string; challenge: string }
    | { address: string; challenge: string; types: string[]; sources: string[] }
  )[]
  transactionCheck?: { from: string; transactionBytes: Uint8Array; chain: string }
}

/** A value inside a call or message that the device shall show in words. */
export type FieldContextInput = {
  chainId: number
  deviceModelId?: DeviceModelId
  /** Token, collection or whoever is named. */
  address?: string
  /** A name that someone typed in place of an address. */
  domain?: string
  challenge?: string
  /** Of trusted names. */
  types?: string[]
  sources?: string[]
  proxyAddress?: string
  calldata?: string
}

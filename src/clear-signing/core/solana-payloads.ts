/** Data and signature, in hexadecimal, that the device takes as one descriptor. */
export type SignedDescriptor = { data: string; signature: string }

export type SolanaEnumVariant = {
  programId: string
  enumId: string
  variantIndex: number
  descriptor: SignedDescriptor
}

/** How to read the value that a variant carries. */
export type EnumVariantContent = {
  variantName: string
  /** 0: none, 2: a value of the type `payload`, otherwise `size` bytes. */
  kind: number
  payload?: number
  size?: number
}

/** What the device and the signer know about one instruction of a program. */
export type SolanaInstructionInfo = {
  programId: string
  /** In hexadecimal; the empty text fits an instruction with any data. */
  discriminator: string
  instructionName?: string
  instructionInfo: SignedDescriptor
  /** Sent after the descriptor, one by one. */
  substructures: { kind: number; data: string }[]
  enumVariants: (Omit<SolanaEnumVariant, 'programId'> & EnumVariantContent)[]
  // Content of the crypto-assets list that only the Solana signer interprets.
  idlDescriptor: { typePool: unknown; rootType: unknown }
  mintAssociations: unknown
  ownerAssociations: unknown
  valueFlowPorts: unknown
  accountResets: unknown
  displayFields: unknown
  hideRules: unknown
  accountSchema: unknown
}

type FlowRuleEntry = { programId: string; discriminators: Uint8Array[] }

/** Which instructions a transaction may hold to be shown in the short form. */
export type SolanaBasicFlowRule = {
  id: string
  required: FlowRuleEntry[]
  allowed: FlowRuleEntry[]
}

export type SolanaSwapTemplate = {
  /** By program id and discriminator, joined by ":". */
  descriptors: Record<
    string,
    (SignedDescriptor & {
      descriptorType: string
      descriptorVersion: string
      has_basis_point?: boolean
    })[]
  >
  instructions: { program_id: string; discriminator_hex?: string; has_basis_point?: boolean }[]
}

export type SolanaPayloads = {
  SOLANA_TOKEN: { solanaTokenDescriptor: SignedDescriptor }
  SOLANA_TOKEN_INFO: { mint: string; descriptor: SignedDescriptor }
  SOLANA_BASIC_TRUSTED_NAME: Uint8Array
  SOLANA_TRUSTED_NAME: Uint8Array
  SOLANA_ALT_RESOLUTION: { descriptor: Uint8Array; resolvedAddress?: string }
  SOLANA_TOKEN_ACCOUNT_STATE: { descriptor: Uint8Array; mint?: string }
  SOLANA_ENUM_VARIANT: SolanaEnumVariant
  SOLANA_INSTRUCTION_INFO: SolanaInstructionInfo
  SOLANA_TRANSACTION_CHECK: { descriptor: string }
  SOLANA_LIFI: SolanaSwapTemplate
  SOLANA_BASIC_FLOW_RULE: SolanaBasicFlowRule
}

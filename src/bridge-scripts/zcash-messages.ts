/** Bytes as hexadecimal text: what travels between the processes is JSON. */
export type HexText = string

export type ZcashEndpoint = { grpcUrl: string; network: 'mainnet' | 'testnet' }

export type ZcashTransparentInput = {
  txid: string
  vout: number
  scriptPubKey: HexText
  valueZat: string
  pubkey: HexText
  derivationScope: number
  addressIndex: number
}

/** A shielded note as the private sync found it. */
export type ZcashNote = {
  nullifier: HexText
  rho: HexText
  rseed: HexText
  cmx: HexText
  position: number
  recipient: HexText
  amount: string
}

export type ZcashBuildRequest = ZcashEndpoint & {
  transparentInputs: ZcashTransparentInput[]
  notes?: ZcashNote[]
  ufvk?: string
  seedFingerprint?: HexText
  accountIndex?: number
  recipient: string
  amountZat: string
  feeZat?: string
  memo?: string
  changeAddress?: string
}

export type ZcashBuiltTransaction = {
  pcztHex: HexText
  pcztTransaction: ParsedPczt
  feeZat: number
}

export type ZcashBuiltIronwoodTransaction = ZcashBuiltTransaction & {
  anchorHeight: number
  nActionsIronwood: number
  nTransparentInputs: number
  nTransparentOutputs: number
}

export type ParsedPczt = {
  global: PcztGlobal
  transparentInputs: PcztTransparentInput[]
  transparentOutputs: PcztTransparentOutput[]
  orchardBundle: PcztBundle | null
  ironwoodBundle: PcztBundle | null
}

export type PcztGlobal = { fallbackLockTime: number | null; [field: string]: unknown }

export type PcztTransparentInput = {
  value: number
  sequence: number | null
  [field: string]: unknown
}

export type PcztTransparentOutput = {
  value: number | null
  derivation: unknown
  [field: string]: unknown
}

export type PcztBundle = {
  valueBalance: number
  flags: number
  anchor: HexText
  actions: PcztAction[]
}

export type PcztAction = {
  spendValue: number
  value: number
  cvNet: HexText
  nullifier: HexText
  rk: HexText
  spendRecipient: HexText
  spendRho: HexText
  spendRseed: HexText
  alpha: HexText
  signingPath: HexText
  seedFingerprint: HexText
  cmx: HexText
  ephemeralKey: HexText
  encCiphertext: HexText
  outCiphertext: HexText
  recipient: HexText
  rseed: HexText
  rcv: HexText
  notePlaintextVersion?: number
}

export type ZcashFinalizeRequest = {
  pcztHex: HexText
  transparentSignatures: HexText[]
  orchardSignatures: HexText[]
  ironwoodSignatures: HexText[]
}

export type ZcashDetailsRequest = ZcashEndpoint & {
  transactions: {
    txid: string
    blockHeight: number
    sources: { txid: string; index: number; value: number }[]
  }[]
}

export type ZcashTransactionDetails = {
  txid: string
  fee: string
  payees: { address: string; amount: string; memo?: string }[]
}

export type ZcashSyncRequest = ZcashEndpoint & {
  ufvk: string
  startHeight: number
  /** Nullifiers of notes found before, so that the scan can report the spent ones. */
  knownNullifiers?: HexText[]
}

export type ZcashSyncResult = {
  processedBlocks: number
  remainingBlocks: number
  lastProcessedBlock?: number
  transactions: ZcashSyncedTransaction[]
  spentKnownNullifiers?: HexText[]
}

export type ZcashSyncedTransaction = {
  id: string
  hex: HexText
  blockHeight: number
  blockHash: string
  timestamp: number
  fee: string
  transparentOut?: string
  hasTransparentInputs?: boolean
  decryptedData?: {
    orchard_outputs: ZcashSyncedOutput[]
    sapling_outputs: ZcashSyncedOutput[]
    ironwood_outputs?: ZcashSyncedOutput[]
  }
}

export type ZcashSyncedOutput = {
  amount: string
  memo: string
  transfer_type: string
  nullifier?: HexText
  rho?: HexText
  rseed?: HexText
  cmx?: HexText
  position?: number
  recipient?: HexText
  is_spent?: boolean
}

/** What the utility process answers, by operation. */
export type ZcashOperations = {
  buildTransaction(request: ZcashBuildRequest): ZcashBuiltTransaction
  buildIronwoodTransaction(request: ZcashBuildRequest): ZcashBuiltIronwoodTransaction
  finalizeTransaction(request: ZcashFinalizeRequest): HexText
  /** Gives the transaction id. */
  broadcastTransaction(grpcUrl: string, transactionHex: HexText): string
  transactionDetails(request: ZcashDetailsRequest): ZcashTransactionDetails[]
  deriveShieldedAddress(ufvk: string, network: ZcashEndpoint['network']): string
  /** The date as "YYYY-MM-DD". */
  findBlockHeightAtDate(endpoint: ZcashEndpoint, date: string): number
  /** Resolves when the scan has caught up; its results come one by one before that. */
  startSync(request: ZcashSyncRequest): void
  stopSync(syncId: string): void
}
export type ZcashOperation = keyof ZcashOperations

export const zcashRequestTypes = {
  buildTransaction: 'build-transaction',
  buildIronwoodTransaction: 'build-ironwood-transaction',
  finalizeTransaction: 'finalize-transaction',
  broadcastTransaction: 'broadcast-transaction',
  transactionDetails: 'transaction-details',
  deriveShieldedAddress: 'derive-shielded-address',
  findBlockHeightAtDate: 'find-block-height-at-date',
  startSync: 'start-sync',
  stopSync: 'stop-sync',
} as const satisfies Record<ZcashOperation, string>
export type ZcashRequestType = (typeof zcashRequestTypes)[ZcashOperation]

export type ZcashRequest = { type: ZcashRequestType; requestId: string; args: unknown[] }
export type ZcashAnswer =
  | { type: `${ZcashRequestType}-result`; requestId: string; result: unknown }
  | { type: `${ZcashRequestType}-error`; requestId: string; message: string }
  | { type: 'start-sync-progress'; requestId: string; result: ZcashSyncResult }

/** Nodes pass on no larger transaction. In virtual bytes. */
export const LARGEST_RELAYED = 100_000

/** Of inputs that neither wait nor let the transaction be replaced. */
export const DEFAULT_SEQUENCE = 0xffffffff

/** A transaction field by field, each as the bytes that stand in the transaction. */
export type TransactionRecord = {
  /** 4 bytes. */
  version: Uint8Array
  /** 4 bytes, on chains whose transactions carry the time. */
  timestamp?: Uint8Array
  /** 4 bytes, Zcash and the chains that follow it. */
  nVersionGroupId?: Uint8Array
  /** 4 bytes, Zcash. Before version 5 it does not stand in the transaction. */
  consensusBranchId?: Uint8Array
  inputs: TransactionRecordInput[]
  /** Absent while a transaction is being put together. */
  outputs?: TransactionRecordOutput[]
  /** The witnesses of all inputs, as they stand in the transaction. */
  witness?: Uint8Array
  /** 4 bytes. */
  locktime?: Uint8Array
  /** 4 bytes, Zcash, the chains that follow it, and Decred. */
  nExpiryHeight?: Uint8Array
  /** Whatever else follows, on chains that add fields of their own. */
  extraData?: Uint8Array
  sapling?: SaplingBundle
  orchard?: OrchardBundle
}

export type TransactionRecordInput = {
  /** The transaction that is spent from, 32 bytes as hashed, and the index of its output, 4 bytes. */
  prevout: Uint8Array
  script: Uint8Array
  /** 4 bytes. */
  sequence: Uint8Array
  /** 1 byte, Decred. */
  tree?: Uint8Array
}

export type TransactionRecordOutput = {
  /** 8 bytes, little-endian. */
  amount: Uint8Array
  script: Uint8Array
}

/** A shielded part of a Zcash transaction, without its proofs and signatures. */
export type SaplingBundle = {
  /** 8 bytes. */
  valueBalanceSapling: Uint8Array
  /** 32 bytes; empty without spends. */
  anchorSapling: Uint8Array
  vSpendsSapling: SaplingSpend[]
  vOutputSapling: SaplingOutput[]
}

export type SaplingSpend = Record<'cv' | 'nullifier' | 'rk', Uint8Array>

export type SaplingOutput = Record<
  'cv' | 'cmu' | 'ephemeralKey' | 'encCiphertext' | 'outCiphertext',
  Uint8Array
>

/** The other shielded part, likewise. */
export type OrchardBundle = {
  vActions: OrchardAction[]
  /** 1 byte. */
  flags: Uint8Array
  /** 8 bytes. */
  valueBalance: Uint8Array
  /** 32 bytes. */
  anchor: Uint8Array
}

export type OrchardAction = Record<
  'cv' | 'nullifier' | 'rk' | 'cmx' | 'ephemeralKey' | 'encCiphertext' | 'outCiphertext',
  Uint8Array
>

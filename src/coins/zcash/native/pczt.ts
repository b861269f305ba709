/** A partly created transaction (PCZT) as the library reads it. Bytes are in hexadecimal. */
export type ParsedPczt = {
  global: { fallbackLockTime: number | null; [field: string]: unknown }
  transparentInputs: PcztInput[]
  transparentOutputs: PcztOutput[]
  orchardBundle: PcztBundle | null
  ironwoodBundle: PcztBundle | null
}

export type PcztInput = { value: number; sequence: number | null; [field: string]: unknown }
export type PcztOutput = { value: number | null; derivation: unknown; [field: string]: unknown }

export type PcztBundle = {
  valueBalance: number
  flags: number
  anchor: string
  actions: PcztAction[]
}

export type PcztAction = Record<'spendValue' | 'value', number> &
  Record<
    | ('cvNet' | 'nullifier' | 'rk' | 'spendRecipient' | 'spendRho' | 'spendRseed' | 'alpha')
    | ('signingPath' | 'seedFingerprint' | 'cmx' | 'ephemeralKey' | 'encCiphertext')
    | ('outCiphertext' | 'recipient' | 'rseed' | 'rcv'),
    string
  > & { notePlaintextVersion?: number }

/**
 * UNVERIFIED. How the wallet speaks to the key-ring app on the device: our own choice, except for
 * the values of `BlockPart`, `OutputMode` and `TrustedParamTag`. `wire-format.ts` has the bytes of
 * blocks, fields and challenges.
 *
 * **`getSeedId`** (P1 and P2 are 0): the data is a login challenge, the answer a credential
 * (`PubKeyCredential`, 37 bytes) with the device's public key, the signature of the login (64
 * bytes) and an attestation (all that is left, at least 1 byte), which the wallet passes on. The
 * same key of the seed signs logins and blocks.
 *
 * **`signBlock`**: one request for each part of a block. P1 is the `BlockPart`, P2 the `OutputMode`.
 * 1. Blocks that the app knows by its own signature on them: the root stream's first block, and the
 *    first block of the derived stream when the new block continues one. For each the header, its
 *    commands one by one, and the signature. P2 is `None`, the answers are empty. The app refuses
 *    a block that it did not sign. A header whose parent is 32 zeros starts anew.
 * 2. The new block: the header, whose issuer is `NULL_ISSUER`, and each command with its key
 *    fields empty or zero. P2 is `TrustedParam`; the answer has the key fields of this command, each
 *    written as its `TrustedParamTag` (1 byte), length (2 bytes) and value. The app asks its user.
 * 3. The part `Empty` without data, P2 is `TrustedParam`: the answer is the issuer's public key (33
 *    bytes) and the signature (64 bytes) of the block with all key fields and the issuer filled in.
 *
 * Refusals: 0x5501 or 0x6985 when the user says no, 0xB007 when a part comes out of turn.
 */
export const KeyRingApp = { CLA: 0xe0, getSeedId: 0x05, signBlock: 0x07 } as const

export const BlockPart = { BlockHeader: 0, Command: 1, Signature: 2, Empty: 3 } as const

export const OutputMode = { None: 0, TrustedParam: 1 } as const

export const TrustedParamTag = {
  IssuerPublicKey: 0x81,
  Xpriv: 0x82,
  EphemeralPublicKey: 0x03,
  CommandIV: 0x04,
  GroupKey: 0x05,
} as const

/** Where each answered key field belongs in the command. */
export const keyFieldByTag = {
  [TrustedParamTag.GroupKey]: 'groupKey',
  [TrustedParamTag.CommandIV]: 'initializationVector',
  [TrustedParamTag.Xpriv]: 'encryptedXpriv',
  [TrustedParamTag.EphemeralPublicKey]: 'ephemeralPublicKey',
} as const

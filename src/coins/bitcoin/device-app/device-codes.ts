/**
 * The codes of the Bitcoin app's two protocols. UNVERIFIED ON A REAL DEVICE: what is marked as a
 * placeholder was chosen for the sandbox's Bitcoin app, which shares this file, and must be replaced
 * by the device's own code before the wallet can speak to one.
 */

/** The first byte of a request names the protocol. POLICY is a placeholder. */
export const DeviceClass = { LEGACY: 0xe0, POLICY: 0xe1 } as const

export const LegacyInstruction = {
  GET_PUBLIC_KEY: 0x40,
  /** Data: the index of the output, 4 bytes big-endian, in the first block only, then the block. */
  GET_TRUSTED_INPUT: 0x42,
  START_UNTRUSTED_HASH: 0x44,
  /**
   * Data: path, 0x00, lock time (4 bytes big-endian), signature hash type (1 byte), then the expiry
   * height (4 bytes) on chains that have one. Answer: the signature in DER, whose first byte may be
   * 0x31 in place of 0x30, then its hash type.
   * Zcash's app first takes, once: lock time (4 bytes little-endian), 0x0000, signature hash type,
   * expiry height.
   */
  SIGN_UNTRUSTED_HASH: 0x48,
  HASH_OUTPUTS: 0x4a,
  SIGN_MESSAGE: 0x4e,
} as const

/** P1 of what is sent in blocks. */
export const LegacyBlock = {
  FIRST: 0x00,
  NEXT: 0x80,
  /** Of the outputs, the last block is marked in place of the first. */
  LAST_OUTPUTS: 0x80,
  /** In place of outputs, the path of the change address. */
  CHANGE_PATH: 0xff,
} as const

/**
 * P2 of START_UNTRUSTED_HASH: how the device hashes. PLAIN, BIP143, BIP143_CASH and OVERWINTER are
 * placeholders.
 */
export const LegacyHashMode = {
  PLAIN: 0x00,
  BIP143: 0x01,
  /** As BIP143, with the fork's own signature hash type. */
  BIP143_CASH: 0x02,
  OVERWINTER: 0x03,
  ZCASH: 0x05,
  /** The same transaction again, to sign one of its inputs. */
  CONTINUED: 0x80,
} as const

/** P2 of GET_PUBLIC_KEY. */
export const LegacyAddressFormat = {
  legacy: 0,
  p2sh: 1,
  bech32: 2,
  bitcoin_cash: 3,
} as const

/**
 * Placeholders, also in how their data is laid out. A path is one byte with the count of levels,
 * then 4 bytes big-endian for each; a varint is Bitcoin's compact size; a policy is its id, then 32
 * bytes that only a registered policy needs.
 */
export const PolicyInstruction = {
  /** Data: display (1 byte), path. Answer: the extended key as text. */
  GET_EXTENDED_PUBKEY: 0x01,
  /** Answer: 4 bytes. */
  GET_MASTER_FINGERPRINT: 0x02,
  /** Data: display (1 byte), policy, change (1 byte), index (4 bytes big-endian). Answer: text. */
  GET_WALLET_ADDRESS: 0x03,
  /**
   * Data: policy, the commitment to the global map, then for the inputs and again for the outputs
   * their count (varint) and the Merkle root of the commitments to their maps. The device yields
   * each signature: the index of its input (varint), then the signature with its hash type.
   */
  SIGN_PSBT: 0x04,
  /**
   * Data: path, length of the message (varint), Merkle root of its pieces of 64 bytes. Answer: the
   * signature, 65 bytes.
   */
  SIGN_MESSAGE: 0x05,
  /** Data: the answer to the device's question. */
  CONTINUE: 0xff,
} as const

/** The status of an answer that is a question back to the wallet. A placeholder. */
export const POLICY_QUESTION_STATUS = 0x9001

/** The first byte of the device's question. Placeholders. */
export const DeviceQuestion = {
  YIELD: 0x01,
  GET_PREIMAGE: 0x02,
  GET_MERKLE_LEAF_PROOF: 0x03,
  GET_MERKLE_LEAF_INDEX: 0x04,
  GET_MORE_ELEMENTS: 0x05,
} as const

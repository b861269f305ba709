/**
 * UNVERIFIED. No description of the key ring's bytes is at hand: the values and forms in this file
 * are our own choice. The wallet, the device app and the service must agree on them, so whoever
 * learns the real ones corrects them here.
 *
 * Numbers are big-endian. A **field** is its type (1 byte), the length of its value (2 bytes) and
 * the value. A **block** is written as
 *
 *     number field  version, `BLOCK_VERSION`
 *     hash field    parent (below)
 *     key field     issuer, the compressed key that signs
 *     number field  how many commands follow, 1 to 255
 *     commands      one field each: its type is the `CommandType`, its value the fields of
 *                   `commandLayouts` one after the other
 *     signature     signature field, missing only while the block is unsigned
 *
 * A **stream** is its blocks, one after the other.
 *
 * - Hash of a block: SHA-256 of `BLOCK_WORD` and the block without its signature field.
 * - Signature: 64 bytes, r and s of the ECDSA signature (secp256k1) of that hash. s is the low one.
 * - Parent: the hash of the block before it in the stream. The root stream's first block, which
 *   begins with `Seed`, has 32 zeros; the first block of every other stream, which begins with
 *   `Derive`, has the hash of the root stream's first block. The hexadecimal text of that hash is
 *   the id of the whole key ring.
 */
export const FieldType = {
  number: 1,
  hash: 2,
  publicKey: 3,
  signature: 4,
  bytes: 5,
  text: 6,
} as const

export const BLOCK_VERSION = 1

export const CommandType = {
  Seed: 0x10,
  AddMember: 0x11,
  PublishKey: 0x12,
  CloseStream: 0x13,
  /** Nobody writes it, and readers refuse it. */
  EditMember: 0x14,
  Derive: 0x15,
} as const

/** What a member may do in a stream; the flags are added up. */
export const Permissions = { KEY_CREATOR: 1, ADD_MEMBER: 2, REMOVE_MEMBER: 4, OWNER: 7 } as const

/** A stream's key, sealed for one member (see `STREAM_KEY_WORD`). */
const sealedKey = [
  ['initializationVector', 'bytes'], // 16 bytes
  ['encryptedXpriv', 'bytes'], // 64 bytes
  ['ephemeralPublicKey', 'publicKey'],
] as const
const ownKey = [['groupKey', 'publicKey'], ...sealedKey] as const

/**
 * The fields of each command, in this order. A number takes as few bytes as it needs, at least one.
 * A "path" is a bytes field with 4 bytes for each index. A topic that is missing is an empty field.
 * In `Seed` and `Derive` the key is sealed for the issuer itself.
 */
export const commandLayouts = {
  [CommandType.Seed]: [['topic', 'optionalBytes'], ['protocolVersion', 'number'], ...ownKey],
  [CommandType.Derive]: [['path', 'path'], ...ownKey],
  [CommandType.AddMember]: [
    ['name', 'text'],
    ['publicKey', 'publicKey'],
    ['permissions', 'number'],
  ],
  [CommandType.PublishKey]: [['recipient', 'publicKey'], ...sealedKey],
  [CommandType.CloseStream]: [],
} as const

/** Nothing that is signed for another purpose can be taken for a block. */
export const BLOCK_WORD = 'key ring block\0'

/**
 * A stream's key is 64 bytes: a private key and its BIP-32 chain code. The group key is its public
 * key. `Seed` makes the root's key at random; the key of a derived stream is the child of the
 * root's key at the stream's path.
 *
 * To seal it for a recipient: ECDH between an ephemeral key and the recipient's, of which the x
 * coordinate (32 bytes) goes through HKDF-SHA256 with the salt `ephemeral public key ‖ recipient's
 * public key` and the info `STREAM_KEY_WORD ‖ group key`. The 32 bytes that come out are the key of
 * AES-256-CBC without padding. Who opens it checks that the private key belongs to the group key.
 */
export const STREAM_KEY_WORD = 'key ring stream key\0'

/**
 * What members encrypt for each other, such as the wallet's data, is this byte, a nonce of 12 bytes
 * and the result of AES-256-GCM with its tag of 16 bytes. The key is the first half of the stream's.
 */
export const USER_DATA_VERSION = 1

/**
 * A login challenge is a text field with the service's host (with the port, when it is not the
 * usual one) and a bytes field with a nonce of 32 bytes, and nothing else. Its signer reads both
 * and signs SHA-256 of `LOGIN_WORD`, the host field and the nonce field, written anew. The
 * signature has the form of a block's.
 */
export const LOGIN_WORD = 'key ring login\0'
export const LOGIN_NONCE_LENGTH = 32

/**
 * UNVERIFIED. How two installations pair without the device: no description of the handshake is at
 * hand, so its forms are our own choice. The **host** shows a QR code, the **guest** scans it.
 *
 * They meet in a room of the trustchain service, the WebSocket `<base>/pairing/<room>`. The relay
 * hands each text on to all others in the room. Whoever opens the room is its host: when the host
 * leaves, the relay disconnects the others.
 *
 * - The QR code is `QR_CODE_PREFIX` and the host's one-time public key (secp256k1, compressed). The
 *   room is SHA-256 of `PAIRING_WORD` and that key, so that the relay cannot take part.
 * - Bytes are written in hexadecimal.
 * - Each message is the JSON text of { version: 1, publisher, message, payload }. The publisher is
 *   the room for the host, the one-time public key for a guest.
 *
 * | message          | from  | payload                                                        |
 * |------------------|-------|----------------------------------------------------------------|
 * | HandshakeHello   | guest | nothing. The host shows a PIN and listens to this guest only.  |
 * | HandshakePin     | guest | sealed { pin }, the digits that the user read from the host    |
 * | HandshakeDone    | host  | sealed { }. After a wrong PIN comes a `Failure` and the end.   |
 * | Trustchain…      | both  | sealed; only after the handshake                               |
 * | Failure          | both  | { type, message } in the clear                                 |
 *
 * A payload is **sealed** with AES-256-GCM: its JSON text, encrypted, and the tag of 16 bytes. Each
 * direction has its own key. The nonce is the number of payloads that were sealed in this direction
 * before, in 12 bytes (big-endian); the message's name is bound data. The keys are the 64 bytes of
 * HKDF-SHA256 over the x coordinate of the ECDH between both one-time keys, with the salt `host's
 * key ‖ guest's key` and the info `PAIRING_WORD`: first the guest's, then the host's.
 */
export const PairingPath = '/pairing'

export const QR_CODE_PREFIX = 'talisokova://pairing?key='

export const PAIRING_WORD = 'key ring pairing\0'

export const PIN_LENGTH = 6

export const PairingMessage = {
  HandshakeHello: 'HandshakeHello',
  HandshakePin: 'HandshakePin',
  HandshakeDone: 'HandshakeDone',
  TrustchainRequestCredential: 'TrustchainRequestCredential',
  TrustchainShareCredential: 'TrustchainShareCredential',
  TrustchainAddedMember: 'TrustchainAddedMember',
  Failure: 'Failure',
} as const
export type PairingMessage = keyof typeof PairingMessage

export const PairingFailure = {
  HANDSHAKE_COMPLETION_FAILED: 'HANDSHAKE_COMPLETION_FAILED',
  UNEXPECTED_SHARE_CREDENTIAL: 'UNEXPECTED_SHARE_CREDENTIAL',
  UNEXPECTED_REQUEST_CREDENTIAL: 'UNEXPECTED_REQUEST_CREDENTIAL',
} as const

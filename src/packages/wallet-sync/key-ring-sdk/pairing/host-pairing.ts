import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { toError } from '#core/errors/typed-error.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { randomKeypair } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import type { MemberCredentials } from '../store/member-credentials-schema.ts'
import { InvalidDigitsError, QRCodeWSClosed, type Trustchain } from '../trustchain.ts'
import {
  handleQRCodeMessage,
  type NewMember,
  type PairingEnvelope,
  pairingMessageSchema,
} from './handle-qr-code-message.ts'
import {
  PAIRING_WORD,
  PairingFailure,
  PairingMessage,
  PairingPath,
  PIN_LENGTH,
  QR_CODE_PREFIX,
} from './pairing-format.ts'
import { createPairingStateMachine } from './pairing-state.ts'
import { createSessionCipher, type SessionCipher } from './session-cipher.ts'

export type HostPairingOptions = {
  /** Of the trustchain service, which has the relay. */
  apiBaseUrl: string
  memberCredentials: MemberCredentials
  memberName: string
  /** The key ring of this installation, if it is in one. */
  trustchain: Trustchain | null
  addMember(member: NewMember): Promise<Trustchain>
  /** Reads the key of the joined key ring from its signed blocks. */
  restoreTrustchain(trustchain: Trustchain): Promise<Trustchain>
  /** The text for the QR code. */
  onQRCode(url: string): void
  /** Digits for the user to type on the other side. */
  onPin(pin: string): void
  /** The digits were right: the rest happens without the user. */
  onPinAccepted?(): void
  /** Ends the pairing. */
  signal?: AbortSignal
}

/** Milliseconds in which the relay opens the room. */
const PATIENCE_WITH_RELAY = 10_000
/** Milliseconds for the guest's own work, in which its user has no part. */
const PATIENCE_WITH_GUEST = 2 * 60_000

/**
 * Pairs with the installation that scans the QR code, and gives the key ring that both are in then.
 * Whoever else has seen the code, or carries the messages, has a single guess at the PIN.
 */
export function hostPairing(options: HostPairingOptions): Promise<Trustchain> {
  const { apiBaseUrl, trustchain: own, signal } = options
  const oneTimeKeys = randomKeypair()
  const room = bytesToHex(sha256(concatBytes(utf8ToBytes(PAIRING_WORD), oneTimeKeys.publicKey)))
  const sm = createPairingStateMachine()
  const start = Date.now()
  let guest: { id: string; pin: string; cipher: SessionCipher; isTrusted: boolean } | undefined
  let isOpen = false
  let patience: ReturnType<typeof setTimeout> | undefined

  return new Promise<Trustchain>((resolve, reject) => {
    const ws = new WebSocket(`${apiBaseUrl.replace(/^http/, 'ws')}${PairingPath}/${room}`)
    const send = (message: PairingEnvelope) => ws.send(JSON.stringify(message))
    const settle = (trustchain: Trustchain) => {
      resolve(own ? trustchain : options.restoreTrustchain(trustchain))
      ws.close()
    }
    const fail = (error: unknown) => {
      reject(toError(error))
      ws.close()
    }
    const end = () =>
      isOpen
        ? new QRCodeWSClosed(undefined, { time: Date.now() - start })
        : new NetworkDown('the relay does not open a room')
    const failAfter = (duration: number) => {
      clearTimeout(patience)
      patience = setTimeout(() => fail(end()), duration)
    }

    async function receive(text: string): Promise<void> {
      const data = readMessage(text)
      if (!data || (guest && data.publisher !== guest.id)) return
      if (data.message === PairingMessage.HandshakeHello) return greet(data.publisher)
      if (data.message === PairingMessage.HandshakePin) return checkPin(data.payload)
      await handleQRCodeMessage({
        ...options,
        data,
        send,
        ws,
        sm,
        reject,
        cipher: guest?.isTrusted ? guest.cipher : undefined,
        publisher: room,
        resolve: settle,
        initialTrustchainId: own?.rootId,
      })
    }

    function greet(id: string): void {
      sm.transition('receive', PairingMessage.HandshakeHello)
      const cipher = createSessionCipher(oneTimeKeys, hexToBytes(id))
      guest = { id, cipher, pin: makePin(), isTrusted: false }
      options.onPin(guest.pin)
    }

    function checkPin(payload: unknown): void {
      sm.transition('receive', PairingMessage.HandshakePin)
      if (!guest || !isPinRight(guest.cipher, guest.pin, payload)) {
        const type = PairingFailure.HANDSHAKE_COMPLETION_FAILED
        const failure = { type, message: 'The digits do not match' }
        send({ version: 1, publisher: room, message: PairingMessage.Failure, payload: failure })
        throw new InvalidDigitsError(failure.message)
      }
      const message = PairingMessage.HandshakeDone
      sm.transition('send', message)
      const sealed = guest.cipher.encryptMessagePayload(message, {})
      send({ version: 1, publisher: room, message, payload: sealed })
      guest.isTrusted = true
      options.onPinAccepted?.()
    }

    let queue = Promise.resolve()
    failAfter(PATIENCE_WITH_RELAY)
    ws.onopen = () => {
      clearTimeout(patience)
      isOpen = true
      options.onQRCode(`${QR_CODE_PREFIX}${bytesToHex(oneTimeKeys.publicKey)}`)
    }
    ws.onmessage = ({ data }) => {
      const answer = async () => {
        clearTimeout(patience)
        await receive(String(data))
        if (guest?.isTrusted) failAfter(PATIENCE_WITH_GUEST)
      }
      queue = queue.then(answer).catch(fail)
    }
    ws.onclose = () => {
      clearTimeout(patience)
      // What came before the end may still settle the pairing.
      queue.then(() => reject(end()))
    }
    signal?.addEventListener('abort', () => ws.close(), { once: true })
  })
}

/** The relay may send anything, also what a stranger in the room says. */
function readMessage(text: string): PairingEnvelope | undefined {
  try {
    return pairingMessageSchema.safeParse(JSON.parse(text)).data
  } catch {
    return undefined // not for us
  }
}

function isPinRight(cipher: SessionCipher, pin: string, payload: unknown): boolean {
  try {
    const message = cipher.decryptMessagePayload(PairingMessage.HandshakePin, payload)
    return message instanceof Object && 'pin' in message && message.pin === pin
  } catch {
    return false // sealed by somebody who does not know the code
  }
}

function makePin(): string {
  const [random = 0] = crypto.getRandomValues(new Uint32Array(1))
  return String(random % 10 ** PIN_LENGTH).padStart(PIN_LENGTH, '0')
}

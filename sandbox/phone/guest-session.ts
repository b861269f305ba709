import { createCipheriv, createDecipheriv, createECDH, createHash, hkdfSync } from 'node:crypto'
import { on } from 'node:events'
import { WebSocket } from 'ws'
import {
  PAIRING_WORD,
  type PairingMessage,
  PairingPath,
  QR_CODE_PREFIX,
} from '#packages/wallet-sync/key-ring-sdk/pairing/pairing-format.ts'

type Envelope = { publisher: string; message: string; payload: unknown }

/** The guest's side of a pairing: what it says reaches only the wallet that showed the QR code. */
export type GuestSession = {
  say(message: PairingMessage, payload?: object): void
  /** The payload of the wallet's next message, which must be this one. */
  hear(message: PairingMessage): Promise<unknown>
  leave(): void
}

const CIPHER = 'aes-256-gcm'
const TAG_LENGTH = 16

export async function joinRoom(apiBaseUrl: string, qrCode: string): Promise<GuestSession> {
  if (!qrCode.startsWith(QR_CODE_PREFIX)) throw new Error('This is no QR code for pairing')
  const hostKey = Buffer.from(qrCode.slice(QR_CODE_PREFIX.length), 'hex')
  const room = createHash('sha256').update(PAIRING_WORD).update(hostKey).digest('hex')
  const oneTimeKey = createECDH('secp256k1')
  oneTimeKey.generateKeys()
  const publicKey = oneTimeKey.getPublicKey(null, 'compressed')
  const salt = Buffer.concat([hostKey, publicKey])
  const secret = oneTimeKey.computeSecret(hostKey)
  const keys = Buffer.from(hkdfSync('sha256', secret, salt, PAIRING_WORD, 64))
  const counts = { said: 0, heard: 0 }

  const socket = new WebSocket(`${apiBaseUrl.replace(/^http/, 'ws')}${PairingPath}/${room}`)
  const incoming = on(socket, 'message', { close: ['close'] })
  const publisher = publicKey.toString('hex')
  const send = (message: string, payload: unknown) =>
    socket.send(JSON.stringify({ version: 1, publisher, message, payload }))
  await new Promise((resolve, reject) => socket.once('open', resolve).once('error', reject))
  send('HandshakeHello', null)

  async function receive(): Promise<Envelope> {
    const { value, done } = await incoming.next()
    if (done) throw new Error('The wallet has left')
    const envelope: Envelope = JSON.parse(String(value[0]))
    return envelope.publisher === room ? envelope : receive()
  }

  return {
    say(message, payload = {}) {
      const cipher = createCipheriv(CIPHER, keys.subarray(0, 32), nonceOf(counts.said++))
      cipher.setAAD(Buffer.from(message))
      const sealed = [cipher.update(JSON.stringify(payload), 'utf8'), cipher.final()]
      send(message, Buffer.concat([...sealed, cipher.getAuthTag()]).toString('hex'))
    },
    async hear(expected) {
      const { message, payload } = await receive()
      if (message === 'Failure') throw new Error((payload as { type: string }).type)
      if (message !== expected) throw new Error(`The wallet says ${message}, not ${expected}`)
      const sealed = Buffer.from(String(payload), 'hex')
      const decipher = createDecipheriv(CIPHER, keys.subarray(32), nonceOf(counts.heard++))
      decipher.setAAD(Buffer.from(message)).setAuthTag(sealed.subarray(-TAG_LENGTH))
      const opened = [decipher.update(sealed.subarray(0, -TAG_LENGTH)), decipher.final()]
      return JSON.parse(Buffer.concat(opened).toString())
    },
    leave: () => socket.close(),
  }
}

function nonceOf(count: number): Buffer {
  const nonce = Buffer.alloc(12)
  nonce.writeUInt32BE(count, 8)
  return nonce
}

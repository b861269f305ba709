import { z } from 'zod'
import { ownValue } from '#core/collections/own-value.ts'
import { defineError, type TypedErrorClass } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import type { MemberCredentials } from '../store/member-credentials-schema.ts'
import {
  InvalidDigitsError,
  NoTrustchainInitialized,
  QRCodeProtocolError,
  type Trustchain,
  TrustchainAlreadyInitialized,
} from '../trustchain.ts'
import { PairingFailure, PairingMessage } from './pairing-format.ts'
import type { PairingStateMachine } from './pairing-state.ts'
import type { SessionCipher } from './session-cipher.ts'

export const pairingMessageSchema = z.object({
  version: z.literal(1),
  publisher: z.string(),
  message: z.string(),
  payload: z.unknown(),
})
export type PairingEnvelope = z.infer<typeof pairingMessageSchema>

export type NewMember = { id: string; name: string; permissions: number }

type Context = {
  data: PairingEnvelope
  /** There is none before the handshake. */
  cipher: SessionCipher | undefined
  /** Lets the member into this side's key ring, which it gives back. */
  addMember(member: NewMember): Promise<Trustchain>
  send(message: PairingEnvelope): void
  publisher: string
  resolve(trustchain: Trustchain): void
  reject(error: Error): void
  memberCredentials: MemberCredentials
  memberName: string
  ws: Pick<WebSocket, 'close'>
  sm: PairingStateMachine
  /** This side's key ring. */
  initialTrustchainId: string | undefined
}

const credentialSchema = z.object({
  id: z.string().regex(/^0[23][0-9a-f]{64}$/),
  name: z.string(),
})
const addedSchema = z.object({
  trustchain: z.object({
    rootId: z.string(),
    walletSyncEncryptionKey: z.string().regex(/^[0-9a-f]{64}$/),
    applicationPath: z.string(),
  }),
})
const failureSchema = z.object({ type: z.string(), message: z.string() })

/** One message of the guest, once the handshake is over. */
export async function handleQRCodeMessage(context: Context): Promise<void> {
  const { data } = context
  const handlers: Partial<Record<string, (context: Context) => unknown>> = {
    [PairingMessage.TrustchainShareCredential]: takeIn,
    [PairingMessage.TrustchainRequestCredential]: introduceOneself,
    [PairingMessage.TrustchainAddedMember]: join,
    [PairingMessage.Failure]: giveUp,
  }
  const handle = handlers[data.message]
  if (!handle) throw new QRCodeProtocolError(`unhandled ${data.message}`)
  await handle(context)
}

async function takeIn(context: Context): Promise<void> {
  const { addMember, resolve, initialTrustchainId } = context
  const { id, name } = credentialSchema.parse(open(context, 'TrustchainShareCredential'))
  if (!initialTrustchainId) {
    const message = 'unexpected share credential'
    sendFailure(context, PairingFailure.UNEXPECTED_SHARE_CREDENTIAL, message)
    throw new NoTrustchainInitialized(message)
  }
  const trustchain = await addMember({ id, name, permissions: Permissions.OWNER })
  sendSealed(context, 'TrustchainAddedMember', { trustchain })
  resolve(trustchain)
}

function introduceOneself(context: Context): void {
  const { initialTrustchainId, memberCredentials, memberName } = context
  open(context, 'TrustchainRequestCredential')
  if (initialTrustchainId) {
    sendFailure(context, PairingFailure.UNEXPECTED_REQUEST_CREDENTIAL, initialTrustchainId)
    throw new TrustchainAlreadyInitialized(initialTrustchainId)
  }
  const credential = { id: memberCredentials.pubkey, name: memberName }
  sendSealed(context, 'TrustchainShareCredential', credential)
}

function join(context: Context): void {
  context.resolve(addedSchema.parse(open(context, 'TrustchainAddedMember')).trustchain)
  context.ws.close()
}

const errorsByFailure: Partial<Record<string, TypedErrorClass>> = {
  [PairingFailure.HANDSHAKE_COMPLETION_FAILED]: InvalidDigitsError,
  [PairingFailure.UNEXPECTED_SHARE_CREDENTIAL]: NoTrustchainInitialized,
  [PairingFailure.UNEXPECTED_REQUEST_CREDENTIAL]: TrustchainAlreadyInitialized,
}

function giveUp({ data, reject, ws }: Context): void {
  log('trustchain/qrcode', 'Failure', data)
  const { type, message } = failureSchema.parse(data.payload)
  const PairingError = ownValue(errorsByFailure, type) ?? defineError(`TrustchainQRCode-${type}`)
  reject(new PairingError(message))
  ws.close()
}

function open({ cipher, data, sm }: Context, message: PairingMessage): unknown {
  if (!cipher) throw new Error('sessionEncryptionKey not set')
  sm.transition('receive', message)
  return cipher.decryptMessagePayload(message, data.payload)
}

function sendSealed(context: Context, message: PairingMessage, payload: object): void {
  const { cipher, sm, send, publisher } = context
  if (!cipher) throw new Error('sessionEncryptionKey not set')
  sm.transition('send', message)
  send({ version: 1, publisher, message, payload: cipher.encryptMessagePayload(message, payload) })
}

function sendFailure({ send, publisher }: Context, type: string, message: string): void {
  send({ version: 1, publisher, message: PairingMessage.Failure, payload: { type, message } })
}

import { QRCodeProtocolError } from '../trustchain.ts'
import type { PairingMessage } from './pairing-format.ts'

type Step = `${'receive' | 'send'} ${PairingMessage}`

/** What may come next, seen from the host. */
const steps: Partial<Record<'start' | Step, Step[]>> = {
  start: ['receive HandshakeHello'],
  'receive HandshakeHello': ['receive HandshakePin'],
  'receive HandshakePin': ['send HandshakeDone'],
  'send HandshakeDone': [
    'receive TrustchainShareCredential',
    'receive TrustchainRequestCredential',
  ],
  'receive TrustchainShareCredential': ['send TrustchainAddedMember'],
  'receive TrustchainRequestCredential': ['send TrustchainShareCredential'],
  'send TrustchainShareCredential': ['receive TrustchainAddedMember'],
}

export type PairingStateMachine = {
  /** Fails when the message has no place here. */
  transition(event: 'receive' | 'send', message: PairingMessage): void
}

export function createPairingStateMachine(): PairingStateMachine {
  let last: 'start' | Step = 'start'
  return {
    transition(event, message) {
      const step: Step = `${event} ${message}`
      if (!steps[last]?.includes(step)) {
        throw new QRCodeProtocolError(`unexpected ${message} after ${last}`)
      }
      last = step
    },
  }
}

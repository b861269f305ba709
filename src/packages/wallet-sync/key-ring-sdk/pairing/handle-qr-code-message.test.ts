import { expect, it, vi } from 'vitest'
import { createMemberCredentials } from '../store/member-credentials.ts'
import { handleQRCodeMessage } from './handle-qr-code-message.ts'
import { createPairingStateMachine } from './pairing-state.ts'

it.each([
  ['HANDSHAKE_COMPLETION_FAILED', 'InvalidDigitsError'],
  ['UNEXPECTED_SHARE_CREDENTIAL', 'NoTrustchainInitialized'],
  ['UNEXPECTED_REQUEST_CREDENTIAL', 'TrustchainAlreadyInitialized'],
  ['BATTERY_EMPTY', 'TrustchainQRCode-BATTERY_EMPTY'],
])('says why the other side gave up: %s', async (type, name) => {
  const [reject, close] = [vi.fn(), vi.fn()]
  await handleQRCodeMessage({
    data: { version: 1, publisher: '', message: 'Failure', payload: { type, message: 'why' } },
    cipher: undefined,
    addMember: vi.fn(),
    send: vi.fn(),
    publisher: '',
    resolve: vi.fn(),
    reject,
    memberCredentials: createMemberCredentials(),
    memberName: '',
    ws: { close },
    sm: createPairingStateMachine(),
    initialTrustchainId: undefined,
  })
  expect(reject.mock.lastCall).toMatchObject([{ name, message: 'why' }])
  expect(close).toHaveBeenCalledOnce()
})

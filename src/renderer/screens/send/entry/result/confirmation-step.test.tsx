// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import {
  DisconnectedDeviceDuringOperation,
  LockedDeviceError,
  UserRefusedOnDevice,
} from '#core/errors/device-errors.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { Dialog } from '#design/norva/surfaces/dialog/dialog.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import type { SendSigningState } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { FlowAt } from '../flow-at.tsx'
import { ConfirmationStep } from './confirmation-step.tsx'

supplyFakeHost()
afterEach(cleanup)

it.each<[string, Partial<SendSigningState>, string, string[]]>([
  [
    'a payment',
    { optimisticOperation: makeTestOperation('account') },
    'It is on its way',
    ['View details', 'Close'],
  ],
  ['a refusal', { error: new UserRefusedOnDevice() }, 'Nothing was done', ['Try again', 'Close']],
  ['a locked device', { error: new LockedDeviceError() }, 'Unlock your', ['Try again']],
  [
    'a lost device',
    { error: new DisconnectedDeviceDuringOperation() },
    'Nothing was sent',
    ['Save logs', 'Try again'],
  ],
  ['a fault', { error: new Error('fault') }, 'Nothing was sent', ['Save logs', 'Close']],
  [
    'a refusal of the network',
    { error: new Error('Missing inputs'), signed: true },
    'What the network said: Missing inputs',
    ['Save logs', 'Close'],
  ],
  // Signing once more could pay twice.
  [
    'no answer to what was signed',
    { error: new NetworkDown(), signed: true },
    'may be on the way',
    ['Close'],
  ],
])('says what became of the money, and offers what helps: %s', (_, operation, text, buttons) => {
  const onRetry = vi.fn()
  const { container } = render(
    <SceneSurroundings scheme="light">
      <FlowAt step="CONFIRMATION" operation={operation} onRetry={onRetry}>
        <Dialog open>
          <ConfirmationStep />
        </Dialog>
      </FlowAt>
    </SceneSurroundings>,
  )
  expect(container.textContent).toContain(text)
  expect(screen.getAllByRole('button').map(button => button.textContent)).toEqual(buttons)
  const retry = screen.queryByText('Try again', { selector: 'button *' })
  if (retry) fireEvent.click(retry)
  expect(onRetry).toHaveBeenCalledTimes(retry ? 1 : 0)
})

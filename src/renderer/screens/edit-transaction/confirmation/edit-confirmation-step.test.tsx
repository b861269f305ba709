// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, test, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SyncQueueContext } from '#core/sync/bridge-sync.tsx'
import type { SyncQueue } from '#core/sync/sync-queue.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import type { EditStepProps } from '../edit-flow.ts'
import { EditConfirmationStep } from './edit-confirmation-step.tsx'

test('after the network has refused a change, the account is synchronised', () => {
  const dispatch = vi.fn()
  const account = makeTestAccount('0x1')
  const step = {
    t: (key: string) => key,
    account,
    parentAccount: null,
    error: new Error('insufficient fee'),
    signed: true,
    optimisticOperation: null,
    editType: 'speedup',
  } as unknown as EditStepProps
  render(
    <Provider store={createStore()}>
      <SyncQueueContext value={{ dispatch } as Partial<SyncQueue> as SyncQueue}>
        <SceneSurroundings scheme="light">
          <EditConfirmationStep {...step} />
        </SceneSurroundings>
      </SyncQueueContext>
    </Provider>,
  )
  expect(dispatch).toHaveBeenCalledWith(expect.objectContaining({ accountId: account.id }))
})

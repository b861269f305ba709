// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { type ModalData, openModal } from '#renderer/shell/store/modals.slice.ts'
import SendModal from './send-modal.tsx'

vi.mock('./send-modal-body.tsx', () => ({
  SendModalBody: ({ stepId }: { stepId: string }) => `classic ${stepId}`,
}))
afterEach(cleanup)

const account = makeTestAccount('0x1')
const transaction = { family: 'evm', amount: new BigNumber(0), recipient: '' }
const payment = { recipient: '0x2', amount: new BigNumber('1e21') }

async function open(params: ModalData['MODAL_SEND'], families: string[]) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  store.dispatch(
    setOverride({ key: 'newSendFlow', value: { enabled: true, params: { families } } }),
  )
  store.dispatch(openModal('MODAL_SEND', params))
  await act(async () =>
    render(
      <Provider store={store}>
        <StyleProvider selectedPalette="light">
          <SendModal {...params} />
        </StyleProvider>
      </Provider>,
    ),
  )
  return store.getState()
}

it.each([
  ['another family', { account }, ['xrp'], 'classic recipient'],
  ['no account, and no newer dialog', {}, [], 'classic recipient'],
  ['a known recipient', { account, ...payment, skipRecipientStep: true }, [], 'classic amount'],
  ['a prepared transaction', { account, transaction, stepId: 'amount' }, ['evm'], 'classic amount'],
])('serves %s itself', async (_, params, families, text) => {
  await open(params, families)
  expect(screen.getByText(text)).toBeTruthy()
})

it('leaves other accounts to the newer dialog, with the whole amount', async () => {
  const { sendFlow, modals } = await open({ account, ...payment }, ['evm'])
  expect(sendFlow.data?.params).toMatchObject({
    account,
    recipient: '0x2',
    amount: '1000000000000000000000',
  })
  expect(modals.MODAL_SEND?.isOpened).toBe(false)
})

it('asks for an account, and comes back with it', async () => {
  const { modularDialog } = await open(payment, ['evm'])
  expect(modularDialog.dialogParams?.onAccountSelected).toBeTypeOf('function')
  expect(screen.queryByText(/classic/)).toBeNull()
})

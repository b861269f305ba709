// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { BalanceTypeConfig } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { supplyHost } from '#design/host/host.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { SendFlowDialogBody } from '../../flow/dialog/send-flow-dialog-body.tsx'
import { useSendFlowState } from '../../flow/flow-context.tsx'
import { SendFlowRoot } from '../../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../../flow/session/flow-session-provider.tsx'
import { BalanceTypeContainer } from './balance-type-container.tsx'
import { NewSendFlowBalanceTypeSyncStep } from './new-send-flow-balance-type-sync-step.tsx'

supplyHost({ useDisplayLocale: () => 'en' })

const balanceType: BalanceTypeConfig = {
  getOptions: () => [
    { id: 'public', translationKey: 'public', balance: new BigNumber(0) },
    { id: 'private', translationKey: 'private', balance: null, icon: 'lock' },
  ],
  getSelectedOptionId: ({ memo }) => memo ?? 'public',
  buildSelectionPatch: memo => ({ memo }),
}
registerCoinModules([
  {
    family: 'made-up',
    currencyIds: ['ethereum'],
    sendFeatures: { balanceType },
    loadMockBridge: async () => createMockBridge({ family: 'made-up', fee: 1 }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
const account = makeTestAccount('0x1')
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(account)
})
afterEach(cleanup)

let transaction: TransactionCommon | null | undefined
function Recipient() {
  transaction = useSendFlowState().state.transaction.transaction
  return <div data-testid="recipient" />
}

const stepRegistry = {
  BALANCE_TYPE: BalanceTypeContainer,
  BALANCE_TYPE_SYNC: NewSendFlowBalanceTypeSyncStep,
  RECIPIENT: Recipient,
}

it.each([
  [
    'the same balance keeps the recipient',
    'public',
    '0xShop',
    undefined,
    '0\u00a0ETH available on Ethereum',
  ],
  ['another one may need another address', 'private', '', 'private', undefined],
])('%s', async (_, balance, recipient, memo, available) => {
  await act(async () =>
    render(
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>
          <Suspense>
            <SendFlowRoot
              initParams={{ account, recipient: '0xShop' }}
              onClose={() => {}}
              stepRegistry={stepRegistry}
            >
              <SendFlowSessionProvider>
                <SendFlowDialogBody isOpen />
              </SendFlowSessionProvider>
            </SendFlowRoot>
          </Suspense>
        </I18nextProvider>
      </Provider>,
    ),
  )
  const option = screen.getByTestId(`send-balance-type-${balance}`)
  expect(option.textContent).toContain(balance === 'private' ? 'find out' : 'nothing to send')
  await act(async () => void fireEvent.click(option))
  expect(screen.getByTestId('recipient')).toBeTruthy()
  // Not what the account has as a whole.
  expect(screen.queryByText(/available/)?.textContent).toBe(available)
  expect(transaction).toMatchObject({ recipient, ...(memo && { memo }) })
})

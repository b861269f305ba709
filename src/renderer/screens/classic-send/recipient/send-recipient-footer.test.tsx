// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { xrpFamily } from '#coins/xrp/family.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import type { Operation } from '#core/model/operation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setShouldDisplayMemoTagInfo } from '#renderer/shell/store/settings/settings.slice.ts'
import { SendRecipientFooter } from './send-recipient-footer.tsx'

supplyFakeHost()
registerCoinModules([xrpFamily])
afterEach(cleanup)

const account = makeTestAccount('rSender', { currency: getCryptoCurrencyById('ripple') })
const zero = new BigNumber(0)
const withTag = makeTestOperation(account.id, { recipients: ['rShop'], extra: { memo: '7' } })

async function goOn(o: {
  hasFeature?: boolean
  isReminded?: boolean
  tag?: number
  error?: string
  payments?: Operation[]
  transaction?: TransactionCommon
}) {
  const store = createStore()
  store.dispatch(setOverride({ key: 'zvkMemoTag', value: { enabled: o.hasFeature ?? true } }))
  store.dispatch(setShouldDisplayMemoTagInfo(o.isReminded ?? true))
  const transitionTo = vi.fn()
  const errors = o.error ? { [o.error]: new Error() } : {}
  const updateTransaction = vi.fn()
  const payment = { family: 'xrp', amount: zero, recipient: 'rShop', tag: o.tag }
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <SendRecipientFooter
              account={{ ...account, operations: o.payments ?? [] }}
              transaction={o.transaction ?? payment}
              transitionTo={transitionTo}
              updateTransaction={updateTransaction}
              t={key => key}
              parentAccount={null}
              bridgePending={false}
              status={{ errors, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }}
            />
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  fireEvent.click(screen.getByText('Continue'))
  return { store, transitionTo, updateTransaction }
}

it.each([
  [{ tag: 0 }, true],
  [{ hasFeature: false }, true],
  [{ isReminded: false }, true],
  [{ isReminded: false, payments: [withTag] }, false],
  [{ tag: 5, error: 'amount' }, true],
  [{ tag: 5, error: 'recipient' }, false],
  [{ tag: 5, error: 'sender' }, false],
])('%j goes on to the amount: %s', async (options, goesOn) => {
  const { transitionTo } = await goOn(options)
  expect(transitionTo.mock.calls).toEqual(goesOn ? [['amount']] : [])
})

it('asks about the tag once, and remembers when the user wants no more of it', async () => {
  const { store, transitionTo } = await goOn({})
  expect(transitionTo).not.toHaveBeenCalled()
  fireEvent.click(screen.getByRole('checkbox'))
  fireEvent.click(screen.getByText('send.info.needMemoTag.cta.not.addTag'))
  expect(transitionTo).toHaveBeenCalledWith('amount')
  expect(store.getState()).toMatchObject({
    settings: { shouldDisplayMemoTagInfo: false },
    UI: { isMemoTagBoxVisible: false },
  })
})

it('leaves out what was copied along with a memo', async () => {
  const transaction = { family: 'cosmos', amount: zero, recipient: 'shop', memo: ' order 7\u200b' }
  const { updateTransaction } = await goOn({ transaction })
  expect(updateTransaction.mock.lastCall?.[0](transaction).memo).toBe('order 7')
})

// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { type ComponentProps, Suspense, useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import { zcashFamily } from '#coins/zcash/family.ts'
import { createPrivateInfo } from '#coins/zcash/private-info.ts'
import { createTransaction, type ZcashTransaction } from '#coins/zcash/transaction.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { RecipientContent } from '#renderer/screens/classic-send/recipient/recipient-content.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'

supplyFakeHost()
registerCoinModules([zcashFamily])
afterEach(cleanup)

const privateInfo = { ...createPrivateInfo(), ufvk: 'uview1', shieldedAddress: 'u1own' }
const currency = getCryptoCurrencyById('zcash')
const account: ZcashAccount = { ...makeTestAccount('xpub', { currency }), privateInfo }
const zero = new BigNumber(0)
const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }

let latest: TransactionCommon
function Dialog() {
  const [transaction, onChangeTransaction] = useState<TransactionCommon>(createTransaction)
  latest = transaction
  const props = { t: i18n.t, account, parentAccount: null, transaction, status }
  const all = { ...props, onChangeTransaction } as Partial<ComponentProps<typeof RecipientContent>>
  return <RecipientContent {...(all as ComponentProps<typeof RecipientContent>)} />
}

it('fills in the address of the other balance until the user turns it off', async () => {
  await getAccountBridge(account)
  await act(async () =>
    render(
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <Suspense>
              <Dialog />
            </Suspense>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  await screen.findByTestId('zcash-self-transfer-switch')
  const press = (name: string) => act(async () => void fireEvent.click(screen.getByTestId(name)))
  const expectTransaction = (fields: Partial<ZcashTransaction>) =>
    expect(latest).toMatchObject(fields)

  await press('zcash-self-transfer-switch')
  expectTransaction({ sender: 'public', selfTransfer: true, recipient: 'u1own' })
  await press('transfer-from-private')
  expectTransaction({ sender: 'private', selfTransfer: true, recipient: account.freshAddress })
  expect(screen.queryByTestId('send-recipient-input')).toBeNull()
  await press('zcash-self-transfer-switch')
  expectTransaction({ selfTransfer: false, recipient: '' })
  expect(screen.getByTestId('send-recipient-input')).toBeTruthy()
})

// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Suspense, useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { editExtensions } from '#coins/bitcoin/bridge/edit-extensions.ts'
import { bitcoinFamily } from '#coins/bitcoin/family.ts'
import {
  type BitcoinNetworkInfo,
  type BitcoinTransaction,
  createTransaction,
} from '#coins/bitcoin/transaction.ts'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { handlesEditTransaction } from './edit/handles-edit-transaction.ts'
import BitcoinFeeFields from './fees/bitcoin-fee-fields.tsx'

vi.mock(import('#coins/bitcoin/bridge/edit-patches.ts'), async importOriginal => ({
  ...(await importOriginal()),
  getOldFeeRate: async () => 6,
}))
supplyFakeHost()
registerCoinModules([bitcoinFamily])
afterEach(cleanup)

const account = makeTestAccount('xpub', { currency: getCryptoCurrencyById('bitcoin') })
// It loads while nobody waits.
beforeAll(() => getAccountBridge(account))
const litecoin = makeTestAccount('Ltub', { currency: getCryptoCurrencyById('litecoin') })

function edit(holder: typeof account, fields: Partial<Operation>, enabled = true) {
  const flag = { enabled, supportedCurrencyIds: ['bitcoin', 'litecoin'] }
  return handlesEditTransaction({
    account: holder,
    mainAccount: holder,
    featureFlags: { bitcoin: flag, evm: flag },
    operation: makeTestOperation(holder.id, { hash: 'id', type: 'OUT', ...fields }),
    bridge: editExtensions as unknown as AccountBridge,
  })
}

it('offers to replace what the account has sent, while it waits', () => {
  const waiting = { blockHeight: null }
  expect(edit(account, waiting)?.params).toMatchObject({
    account,
    transactionHash: 'id',
    transactionRaw: { family: 'bitcoin', rbf: true, replaceTxId: 'id', amount: '0' },
  })
  expect(edit(account, { blockHeight: 9 })).toBeUndefined()
  expect(edit(account, { ...waiting, type: 'IN' })).toBeUndefined()
  expect(edit(litecoin, waiting)).toBeUndefined()
  expect(edit(account, waiting, false)).toBeUndefined()
})

const rate = (feePerByte: number) => new BigNumber(feePerByte)
const networkInfo: BitcoinNetworkInfo = {
  family: 'bitcoin',
  relayFeePerByte: rate(1),
  feeItems: {
    defaultFeePerByte: rate(6),
    items: [
      { key: '0', speed: 'fast', feePerByte: rate(12) },
      { key: '1', speed: 'medium', feePerByte: rate(6) },
    ],
  },
}

const zero = rate(0)
const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }

let transaction: BitcoinTransaction
function Form() {
  const [draft, setDraft] = useState<BitcoinTransaction>({
    ...createTransaction(),
    networkInfo,
    replaceTxId: 'id',
  })
  transaction = draft
  return (
    <BitcoinFeeFields
      account={account}
      status={status}
      transaction={draft}
      onChange={setDraft as never}
    />
  )
}

it('takes a speed or a rate, but none that the network would refuse', async () => {
  await act(async () =>
    render(
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <Suspense>
              <Form />
            </Suspense>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  const medium = await screen.findByTestId<HTMLButtonElement>('fee-strategy-medium')
  await vi.waitFor(() => expect(medium.disabled).toBe(true))
  fireEvent.click(screen.getByTestId('fee-strategy-fast'))
  expect(transaction).toMatchObject({ feesStrategy: 'fast', feePerByte: rate(12) })

  fireEvent.click(screen.getByText('Advanced'))
  fireEvent.change(screen.getByTestId('currency-textbox'), { target: { value: '20' } })
  expect(transaction).toMatchObject({ feesStrategy: null, feePerByte: rate(20) })
})

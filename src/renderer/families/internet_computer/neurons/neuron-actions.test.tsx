// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import type { IcpAccount, IcpNeuron } from '#coins/internet_computer/account.ts'
import { principalOfKey } from '#coins/internet_computer/address.ts'
import { icpApi } from '#coins/internet_computer/coin-api.ts'
import { icpFamily } from '#coins/internet_computer/family.ts'
import type { IcpMode } from '#coins/internet_computer/transaction.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import NeuronActionModal from './actions/action-modal.tsx'
import { NeuronDetails } from './neuron-details.tsx'

supplyFakeHost()
const getBalance = () => [{ value: 0n, asset: { type: 'native' } }]
const loadLocalApi = async () => ({ ...icpApi, getBalance }) as unknown as CoinApi
registerCoinModules([{ ...icpFamily, loadLocalApi }])
afterEach(cleanup)

const xpub = `04${'11'.repeat(64)}`
const makeNeuron = (id: bigint, controller: string): IcpNeuron => ({
  id,
  accountIdentifier: '',
  stake: 25n * 10n ** 8n,
  maturityE8sEquivalent: 10n ** 8n,
  stakedMaturityE8sEquivalent: 0n,
  autoStakeMaturity: false,
  dissolveState: { delay: 86_400 },
  controller,
  hotKeys: [],
  followees: [],
})
const own = makeNeuron(1n, principalOfKey(xpub).toText())
const foreign = makeNeuron(2n, 'aaaaa-aa')
const account: IcpAccount = {
  ...makeTestAccount('own', { currency: getCryptoCurrencyById('internet_computer'), xpub }),
  neurons: { fullNeurons: [own, foreign], lastUpdatedMSecs: 1 },
}

async function show(content: ReactNode) {
  const store = createStore()
  store.dispatch(accountsLoaded({ accounts: [account], accountsUserData: [] }))
  store.dispatch(openModal('MODAL_ICP_NEURON_ACTION', { account, mode: 'follow' }))
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <MemoryRouter>{content}</MemoryRouter>
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
}

test('who may vote with somebody else’s neuron says whom it follows, and does nothing else', async () => {
  await show(<NeuronDetails account={account} neuron={foreign} />)
  const actions = screen.getAllByTestId(/^icp-action-/).map(({ dataset }) => dataset.testid)
  expect(actions).toEqual(['icp-action-follow'])
})

test.each([
  [own, false],
  [foreign, true],
])('only its owner gives a neuron into the hands of others', async ({ id }, isClosed) => {
  const fields = { neuronId: String(id) }
  await show(<NeuronActionModal account={account} mode="follow" fields={fields} />)
  const isDisabled = async (topic: string) =>
    (await screen.findByTestId(`icp-follow-topic-${topic}`)).ariaDisabled === 'true'
  expect(await isDisabled('NeuronManagement')).toBe(isClosed)
  expect(await isDisabled('Governance')).toBe(false)
})

test.each<[IcpMode, string]>([
  ['increase_dissolve_delay', 'Fill in the field'],
  ['stake_maturity', 'Fill in the field'],
  ['add_hot_key', 'Fill in the field'],
  ['split_neuron', 'Enter an amount'],
])('%s says what it waits for', async (mode, text) => {
  await show(<NeuronActionModal account={account} mode={mode} fields={{ neuronId: '1' }} />)
  expect(await screen.findByText(text)).toBeTruthy()
})

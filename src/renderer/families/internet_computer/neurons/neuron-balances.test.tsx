// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { expect, test } from 'vitest'
import type { IcpAccount, IcpNeuron } from '#coins/internet_computer/account.ts'
import { principalOfKey } from '#coins/internet_computer/address.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyHost } from '#design/host/host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import NeuronBalances from './neuron-balances.tsx'

supplyHost({ useDisplayLocale: () => 'en', useDiscreetMode: () => false })

test('the stakes of others, with which the account may vote, are not its own', () => {
  const xpub = `04${'11'.repeat(64)}`
  const makeNeuron = (controller: string, icp: bigint): IcpNeuron => ({
    accountIdentifier: '',
    stake: icp * 10n ** 8n,
    maturityE8sEquivalent: 0n,
    stakedMaturityE8sEquivalent: 0n,
    autoStakeMaturity: false,
    controller,
    hotKeys: [],
    followees: [],
  })
  const fullNeurons = [
    makeNeuron(principalOfKey(xpub).toText(), 25n),
    makeNeuron('aaaaa-aa', 7000n),
  ]
  const account: IcpAccount = {
    ...makeTestAccount('own', { currency: getCryptoCurrencyById('internet_computer'), xpub }),
    neurons: { fullNeurons, lastUpdatedMSecs: 0 },
  }
  const { container } = render(
    <Provider store={createStore()}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <NeuronBalances account={account} />
        </StyleProvider>
      </I18nextProvider>
    </Provider>,
  )
  expect(container.textContent).toMatch(/Staked in neurons\s*25\sICP$/)
})

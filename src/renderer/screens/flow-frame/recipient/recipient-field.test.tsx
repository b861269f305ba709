// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { DomainResolution, TransactionCommon } from '#core/model/transaction.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { RecipientField } from './recipient-field.tsx'

const { ask, answers } = vi.hoisted(() => {
  const answers = new Map<string, (resolutions: DomainResolution[]) => void>()
  const ask = (text: string) => new Promise(answer => answers.set(text, answer))
  return { ask, answers }
})
vi.mock('#core/domain-names/resolve-domain.ts', () => ({ resolveDomain: ask, resolveAddress: ask }))

supplyFakeHost()
const account = makeTestAccount('0x1')
registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    sendFeatures: { supportsDomain: true },
    readPaymentRequest: evmFamily.readPaymentRequest,
    loadMockBridge: async () => createMockBridge({ family: 'evm', fee: 1 }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(account)
})
afterEach(cleanup)

const status = {
  errors: { recipient: Object.assign(new Error(), { name: 'InvalidAddress' }) },
  warnings: {},
  estimatedFees: new BigNumber(0),
  amount: new BigNumber(0),
  totalSpent: new BigNumber(0),
}

let transaction: TransactionCommon
function Form() {
  const [draft, setDraft] = useState<TransactionCommon>({
    family: 'evm',
    amount: new BigNumber(0),
    recipient: '',
  })
  transaction = draft
  const fields = { account, status, transaction, onChangeTransaction: setDraft }
  return <RecipientField {...fields} />
}

const type = (value: string) =>
  act(async () => void fireEvent.change(screen.getByRole('textbox'), { target: { value } }))
const resolve = (domain: string, address: string) =>
  act(async () => answers.get(domain)?.([{ registry: 'ens', type: 'forward', domain, address }]))

it('pays the address of the name that stands there, however late the answers come', async () => {
  await act(async () =>
    render(
      <Provider store={createStore()}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">
            <Form />
          </StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  await type('alice.eth')
  await type('  bob.eth ')
  // The chain calls a name no address, which says nothing while the name is looked up.
  expect(screen.getByRole('textbox').getAttribute('aria-invalid')).toBe('false')

  await resolve('bob.eth', '0xb0b')
  expect(transaction).toMatchObject({ recipient: '0xb0b', recipientDomain: { domain: 'bob.eth' } })
  await resolve('alice.eth', '0xa11ce')
  expect(transaction.recipient).toBe('0xb0b')
  expect(screen.getByText('0xb0b')).toBeTruthy()

  const clipboardData = { getData: () => ' ethereum:0xface?value=7 ' }
  await act(async () => void fireEvent.paste(screen.getByRole('textbox'), { clipboardData }))
  expect(transaction).toMatchObject({ recipient: '0xface', amount: new BigNumber(7) })

  await type('0x12')
  expect(transaction).toMatchObject({ recipient: '0x12', recipientDomain: undefined })
  expect(screen.getByRole('textbox').getAttribute('aria-invalid')).toBe('true')
})

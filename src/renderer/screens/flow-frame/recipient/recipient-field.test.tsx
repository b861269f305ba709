// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, expect, it, vi } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { DomainResolution, TransactionCommon } from '#core/model/transaction.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { asksForOtherAsset } from './other-asset.ts'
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
    findChecksumProblem: evmFamily.findChecksumProblem,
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

const showField = () =>
  act(async () =>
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
const paste = (text: string) =>
  act(async () => {
    const clipboardData = { getData: () => text }
    fireEvent.paste(screen.getByRole('textbox'), { clipboardData })
  })

it('pays the address of the name that stands there, however late the answers come', async () => {
  await showField()
  await type('alice.eth')
  await type('  bob.eth ')
  // The chain calls a name no address, which says nothing while the name is looked up.
  expect(screen.getByRole('textbox').getAttribute('aria-invalid')).toBe('false')

  await resolve('bob.eth', '0xb0b')
  expect(transaction).toMatchObject({ recipient: '0xb0b', recipientDomain: { domain: 'bob.eth' } })
  await resolve('alice.eth', '0xa11ce')
  expect(transaction.recipient).toBe('0xb0b')
  expect(screen.getByText('0xb0b')).toBeTruthy()

  await paste(' ethereum:0xface?value=7 ')
  expect(transaction).toMatchObject({ recipient: '0xface', amount: new BigNumber(7) })

  await type('0x12')
  expect(transaction).toMatchObject({ recipient: '0x12', recipientDomain: undefined })
  expect(screen.getByRole('textbox').getAttribute('aria-invalid')).toBe('true')
})

it('does not take a link for a token as an address', async () => {
  setCryptoAssetsStore({
    findTokenById: async () => testToken,
    findTokenByAddressInCurrency: async () => testToken,
    getTokensSyncHash: async () => '',
  })
  await showField()
  await paste(`ethereum:${testToken.contractAddress}/transfer?address=0xface&uint256=5000000`)
  expect(
    await screen.findByText(`This link asks for ${testToken.ticker}`, { exact: false }),
  ).toBeTruthy()
  expect(transaction.recipient).toBe('')
})

const GOOD = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
it.each([
  [GOOD.toLowerCase(), 'letters of one size only'],
  [GOOD.replace('98', '89'), 'Some character of this address is wrong'],
])('says why it refuses %s', async (address, reason) => {
  await showField()
  await type(address)
  expect(screen.getByText(reason, { exact: false })).toBeTruthy()
})

const token = makeTestTokenAccount(account)
const { currency } = account
const tokenAddress = token.token.contractAddress
const amount = new BigNumber(1)
it.each<[string, Parameters<typeof asksForOtherAsset>[0], AccountLike, boolean]>([
  ['an address', {}, token, false],
  ['an address that names its network', { currency }, token, false],
  ['an amount of the coin', { currency, amount }, account, false],
  ['an amount of the coin', { currency, amount }, token, true],
  ['the token', { currency, tokenAddress }, token, false],
  ['another token', { currency, tokenAddress: '0x7' }, token, true],
  ['the token', { currency, tokenAddress }, account, true],
])(
  '%s that is asked for is told from what the account holds',
  (_asked, request, holder, expected) => {
    expect(asksForOtherAsset(request, holder)).toBe(expected)
  },
)

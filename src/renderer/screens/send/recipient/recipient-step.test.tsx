// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { Account } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { type RecentAddresses, updateRecentAddresses } from '#core/wallet-state/synced-data.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { accountsLoaded, replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { SkipMemoStep } from '../entry/memo/skip-memo-step.tsx'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import { useSendFlowState } from '../flow/flow-context.tsx'
import type { SendRecipient } from '../flow/flow-types.ts'
import { SendFlowRoot } from '../flow/root/send-flow-root.tsx'
import { SendFlowSessionProvider } from '../flow/session/flow-session-provider.tsx'
import { RecipientStep } from './recipient-step.tsx'

const mock = createMockBridge({ family: 'made-up', fee: 1 })
const validateAddress = vi.fn(async (_address: string) => true)
const prepareTransaction = vi.fn(mock.accountBridge.prepareTransaction)
registerCoinModules([
  {
    family: 'made-up',
    currencyIds: ['ethereum', 'ripple'],
    sendFeatures: { memo: { type: 'tag', options: ['tag', 'text'] } },
    loadMockBridge: async () => ({
      ...mock,
      accountBridge: { ...mock.accountBridge, validateAddress, prepareTransaction },
    }),
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])

const ethereum = makeTestAccount('0xSender', { balance: new BigNumber(100) })
const ripple = makeTestAccount('rSender', { currency: getCryptoCurrencyById('ripple') })
beforeAll(async () => {
  setEnv('MOCK', 'seed')
  await getAccountBridge(ethereum)
  await getAccountBridge(ripple)
})
beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
  validateAddress.mockReset().mockResolvedValue(true)
  prepareTransaction.mockReset().mockImplementation(mock.accountBridge.prepareTransaction)
})

let chosen: SendRecipient | null
let amount: string | undefined
function Chosen() {
  const { recipient, transaction } = useSendFlowState().state
  chosen = recipient
  amount = transaction.transaction?.amount.toFixed()
  return null
}

async function open(
  account: Account = ethereum,
  recents: RecentAddresses = {},
  others: Account[] = [],
) {
  const store = createStore()
  store.dispatch(updateRecentAddresses(recents))
  store.dispatch(accountsLoaded({ accounts: [account, ...others], accountsUserData: [] }))
  const stepRegistry = {
    RECIPIENT: RecipientStep,
    SKIP_MEMO_CONFIRMATION: SkipMemoStep,
    AMOUNT: Chosen,
  }
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <Suspense>
            <SendFlowRoot initParams={{ account }} onClose={() => {}} stepRegistry={stepRegistry}>
              <SendFlowSessionProvider>
                <SendFlowDialogBody isOpen />
              </SendFlowSessionProvider>
            </SendFlowRoot>
          </Suspense>
        </I18nextProvider>
      </Provider>,
    ),
  )
  return store
}

const type = (testId: string, value: string) =>
  act(async () => void fireEvent.change(screen.getByTestId(testId), { target: { value } }))
const wait = (milliseconds = 300) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
const match = () => screen.queryByTestId('send-matched-address-button')

it('offers only the address that stands there, however late the answers come', async () => {
  const answers = new Map<string, (isValid: boolean) => void>()
  validateAddress.mockImplementation(
    address => new Promise(resolve => answers.set(address, resolve)),
  )
  await open()
  await type('send-recipient-input', '0xFirst')
  await wait()
  await type('send-recipient-input', '0xSec')
  await wait(100)
  // With a mark that nobody sees, as it was copied along.
  await type('send-recipient-input', '0xSecond\u200b')
  await act(async () => answers.get('0xFirst')?.(true))
  await wait()
  expect(match()).toBeNull()
  expect([...answers.keys()]).toEqual(['0xFirst', '0xSecond'])

  await act(async () => answers.get('0xSecond')?.(true))
  expect(match()?.title).toBe('0xSecond')
})

it('offers whom the user paid before on this network, and checks the address anew', async () => {
  const lastUsed = Date.now()
  await open(ethereum, {
    ethereum: [{ address: '0xFriend', lastUsed }],
    ripple: [{ address: 'rFriend', lastUsed }],
  })
  expect(screen.queryByTitle('rFriend')).toBeNull()
  await act(async () => void fireEvent.click(screen.getByTitle('0xFriend')))
  await wait()
  await wait()
  expect(validateAddress.mock.lastCall?.[0]).toBe('0xFriend')
  expect(match()?.title).toBe('0xFriend')
})

it('stays ready while the recipient is checked anew after a sync', async () => {
  const store = await open()
  await type('send-recipient-input', '0xFriend')
  await wait()
  const synced = { ...ethereum, balance: new BigNumber(90) }
  await act(async () => void store.dispatch(replaceAccounts([synced])))
  expect(match()?.title).toBe('0xFriend')
  expect(match()?.ariaDisabled).not.toBe('true')
})

it('sends the memo to the recipient for whom it was entered, and to no other', async () => {
  await open()
  await type('send-recipient-input', '0xExchange')
  await wait()
  await type('send-memo-input', '12x')
  // What is not checked yet cannot be chosen.
  expect(match()?.ariaDisabled).toBe('true')
  await wait()
  await type('send-recipient-input', '0xFriend')
  await wait()
  expect(screen.getByTestId('send-memo-input')).toHaveProperty('value', '')

  await type('send-recipient-input', '0xExchange')
  await wait()
  await act(async () => void fireEvent.click(screen.getByText(/memoType.text/)))
  await wait()
  await act(async () => void fireEvent.click(match() as HTMLElement))
  expect(chosen).toMatchObject({ address: '0xExchange', memo: { value: '12', type: 'text' } })
})

it('puts the cursor where the tag goes when the user comes back for it', async () => {
  await open(ripple)
  await type('send-recipient-input', 'rExchange')
  await wait()
  expect(document.activeElement).toBe(screen.getByTestId('send-recipient-input'))
  await act(async () => void fireEvent.click(match() as HTMLElement))
  await act(async () => void fireEvent.click(screen.getByText('Go back and add it')))
  await wait()
  expect(document.activeElement).toBe(screen.getByTestId('send-memo-input'))
})

it('takes the amount and the tag of a payment link along', async () => {
  await open(ripple)
  await type('send-recipient-input', 'ripple:rExchange?amount=2.5&dt=99')
  await wait()
  await wait()
  expect(screen.getByTestId('send-memo-input')).toHaveProperty('value', '99')
  await act(async () => void fireEvent.click(match() as HTMLElement))
  expect(chosen).toMatchObject({ address: 'rExchange', memo: { value: '99', type: 'tag' } })
  expect(amount).toBe('2500000')
})

it('tells a link with an unknown demand from a wrong address', async () => {
  await open(ripple)
  await type('send-recipient-input', 'ripple:rExchange?req-escrow=1')
  await wait()
  expect(screen.getByRole('alert').textContent).toContain('demands something')
  expect(match()).toBeNull()
})

it('says so when nobody can check the address, and tries again', async () => {
  validateAddress.mockRejectedValueOnce(new NetworkDown())
  await open()
  await type('send-recipient-input', '0xShop')
  await wait()
  expect(screen.getByTestId('recipient-error-banner').textContent).toContain('cannot be reached')
  expect(match()).toBeNull()
  await wait(6000)
  expect(match()).not.toBeNull()
})

it('lets the user go on while the chain is silent', async () => {
  prepareTransaction.mockReturnValue(new Promise(() => {}))
  await open()
  await type('send-recipient-input', '0xShop')
  await wait(3000)
  expect(match()).toBeNull()
  await wait(3000)
  expect(match()?.ariaDisabled).not.toBe('true')
})

it.each([
  [0, true],
  [5, false],
])('%i sent there before: the address is new: %s', async (value, isNew) => {
  // Anybody can move nothing at all from here to an address that looks like a friend's.
  const fields = { type: 'OUT' as const, value: new BigNumber(value), recipients: ['0xLookAlike'] }
  await open({ ...ethereum, operations: [makeTestOperation(ethereum.id, fields)] })
  await type('send-recipient-input', '0xLookAlike')
  await wait()
  await wait()
  expect(match()).not.toBeNull()
  expect(!!screen.queryByText('You have never sent to this address.')).toBe(isNew)
})

const known = '0x5290b7aa5fc5f4aa3a4a7b1c5ba5e3a3e6b1f00d'
const alike = '0x5290ffffffffffffffffffffffffffffffff0000f00d'
const aptosLike = `0x${'ab'.repeat(32)}`

it.each<[string, string, RecentAddresses, string]>([
  [
    'ends as one that the user pays',
    alike,
    { ethereum: [{ address: known, lastUsed: 0 }] },
    `This is not ${known}`,
  ],
  [
    'was used on another network, with other keys',
    aptosLike,
    { ripple: [{ address: aptosLike, lastUsed: 0 }] },
    'You have used this address on XRP',
  ],
  [
    'has the same keys there',
    known,
    { polygon: [{ address: known, lastUsed: 0 }] },
    'You have never sent',
  ],
])('warns of a new address that %s', async (_, address, recents, warning) => {
  await open(ethereum, recents)
  await type('send-recipient-input', address)
  await wait()
  await wait()
  expect(screen.getByTestId('send-recent-history-warning').textContent).toContain(warning)
})

it.each([
  ['an account of theirs on a network with other keys', aptosLike, 'belongs to another network'],
  ['one whose address looks as those here', known, 'belongs to another network'],
  ['a transaction', `0x${'cd'.repeat(32)}`, 'is not valid on this network'],
])('whoever pastes %s cannot pay it', async (_, text, error) => {
  const operations = [makeTestOperation(ethereum.id, { hash: `0x${'cd'.repeat(32)}` })]
  const others = [
    makeTestAccount(aptosLike, { currency: getCryptoCurrencyById('sui') }),
    makeTestAccount(known, { currency: getCryptoCurrencyById('vechain') }),
  ]
  // Once is enough.
  const recents = { ethereum: [{ address: text, lastUsed: 0 }] }
  await open({ ...ethereum, operations }, recents, others)
  await type('send-recipient-input', text)
  await wait()
  expect(screen.getByRole('alert').textContent).toContain(error)
  expect(match()).toBeNull()
})

it.each([
  ['Tag: 104857', '104857'],
  // None of these may become another customer's.
  ['Tag: 104857 (min. 20 XRP)', '12'],
  ['104,857', '12'],
  ['rN7n7otQDd6FczFgLdSqtcsAUxDkw6fzRH', '12'],
])('pasting %j over a tag leaves %s', async (pasted, tag) => {
  await open(ripple)
  await type('send-recipient-input', 'rExchange')
  await wait()
  await type('send-memo-input', '12')
  const field = screen.getByTestId('send-memo-input')
  const clipboardData = { getData: () => pasted }
  await act(async () => void fireEvent.paste(field, { clipboardData }))
  expect(field).toHaveProperty('value', tag)
  expect(!!screen.queryByText(/cannot be read as one number/)).toBe(tag === '12')
})

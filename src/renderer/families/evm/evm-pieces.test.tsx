// @vitest-environment jsdom

import { flexRender } from '@tanstack/react-table'
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react'
import { type ReactNode, Suspense, useState } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { MemoryRouter } from 'react-router'
import { encodeFunctionData } from 'viem'
import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { evmMockBridge } from '#coins/evm/mock-bridge.ts'
import { getGasTracker } from '#coins/evm/node/gas-tracker.ts'
import { seiStaking } from '#coins/evm/staking/contracts/contract-interfaces.ts'
import type { EvmTransaction, FeeData, GasOptions } from '#coins/evm/transaction.ts'
import {
  makeTestAccount,
  makeTestOperation,
  makeTestTokenAccount,
} from '#core/accounts/account-fixtures.ts'
import { emptyStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { StakingDelegation } from '#core/model/staking.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { HistoryOperationRow } from '#renderer/screens/history/rows/history-operation-row.ts'
import { useHistoryTable } from '#renderer/screens/history/rows/history-table.tsx'
import { listRewards } from '#renderer/screens/staking/fields/delegations.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { handlesEditTransaction } from './edit/handles-edit-transaction.ts'
import EvmFeeFields from './fees/evm-fee-fields.tsx'
import { inferDynamicRange } from './fees/infer-dynamic-range.ts'
import { canRedelegate } from './staking/stakes.ts'
import { useStakeActions } from './use-stake-actions.tsx'

vi.mock(import('#coins/evm/node/gas-tracker.ts'), async importOriginal => ({
  ...(await importOriginal()),
  getGasTracker: vi.fn(),
}))

supplyFakeHost()
setEnv('MOCK', 'evm')
registerCoinModules([{ ...evmFamily, loadMockBridge: async () => evmMockBridge }])

const number = (value: number) => new BigNumber(value)
const makeAccount = (currencyId: string, fields: Partial<Account> = {}) =>
  makeTestAccount('0x1', {
    currency: getCryptoCurrencyById(currencyId),
    spendableBalance: number(100),
    ...fields,
  })
const ether = makeAccount('ethereum')

beforeAll(() => getAccountBridge(ether))
beforeEach(() => void vi.mocked(getGasTracker).mockReset())
afterEach(cleanup)

it('parts a range of prices in round steps', () => {
  const range = (targetSteps: number) =>
    inferDynamicRange(number(30), { minValue: number(20), maxValue: number(45), targetSteps })
  expect(range(25)).toMatchObject({ min: number(20), max: number(45), steps: 126 })
  expect(range(5)).toMatchObject({ initial: number(30), step: number(0.5), steps: 51 })
})

const price = (gasPrice: number): FeeData => ({
  gasPrice: number(gasPrice * 1e9),
  maxFeePerGas: null,
  maxPriorityFeePerGas: null,
  nextBaseFee: null,
})

let draft: EvmTransaction
function Form({ gasPrice }: Pick<EvmTransaction, 'gasPrice'>) {
  const [transaction, setTransaction] = useState<EvmTransaction>({
    ...(evmMockBridge.accountBridge.createTransaction(ether) as EvmTransaction),
    gasLimit: number(21_000),
    type: 0,
    gasPrice,
  })
  draft = transaction
  const status = { errors: {}, warnings: {}, estimatedFees: number(0), amount: number(0) }
  return (
    <EvmFeeFields
      account={ether}
      transaction={transaction}
      status={{ ...status, totalSpent: number(0) }}
      onChange={() => {}}
      updateTransaction={setTransaction}
    />
  )
}

async function showFields(
  gasOptions: GasOptions,
  gasPrice = gasOptions.medium.gasPrice ?? number(0),
) {
  vi.mocked(getGasTracker).mockReturnValue({ getGasOptions: async () => gasOptions })
  await act(async () => void render(<Form gasPrice={gasPrice} />, { wrapper: World }))
}

const World = ({ children }: { children: ReactNode }) => {
  const [store] = useState(createStore)
  return (
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <StyleProvider selectedPalette="light">
          <MemoryRouter>
            <Suspense>{children}</Suspense>
          </MemoryRouter>
        </StyleProvider>
      </I18nextProvider>
    </Provider>
  )
}

it('takes a speed, a price or a gas limit', async () => {
  await showFields({ slow: price(20), medium: price(30), fast: price(45) })
  fireEvent.click(await screen.findByTestId('fee-strategy-fast'))
  expect(draft).toMatchObject({ feesStrategy: 'fast', gasOptions: { slow: price(20) } })

  fireEvent.click(screen.getByText('Advanced'))
  fireEvent.change(screen.getByRole('slider'), { target: { value: 0 } })
  expect(draft).toMatchObject({ feesStrategy: 'custom', gasPrice: number(20e9) })
  fireEvent.click(screen.getByText('Change'))
  const limit = screen.getByRole('textbox')
  for (const [typed, expected] of [
    ['50000', 50_000],
    ['', 0],
    ['many', 21_000],
  ] as const) {
    fireEvent.change(limit, { target: { value: typed } })
    expect(draft.customGasLimit).toEqual(number(expected))
  }
  fireEvent.change(limit, { target: { value: '' } })
  for (const key of '65,000')
    fireEvent.change(limit, { target: { value: `${(limit as HTMLInputElement).value}${key}` } })
  expect(draft.customGasLimit).toEqual(number(65_000))
})

it('shows the true price when it lies outside the slider', async () => {
  await showFields({ slow: price(20), medium: price(30), fast: price(45) }, number(10_000e9))
  fireEvent.click(await screen.findByText('Advanced'))
  expect(screen.getByTestId('gas-price').textContent).toBe('10,000\u00a0Gwei')
})

it('shows one price for all speeds as it is', async () => {
  await showFields({ slow: price(3), medium: price(3), fast: price(3) })
  fireEvent.click(await screen.findByText('Advanced'))
  expect(screen.getByTestId('gas-price').textContent).toBe('3\u00a0Gwei')
  expect(screen.queryByRole('slider')).toBeNull()
})

it('replaces the transaction that moved a token, too, and shows the amount of that token', () => {
  const token = makeTestTokenAccount(ether)
  const transactionRaw = { family: 'evm', amount: '7', recipient: '0x2', subAccountId: token.id }
  const sent = makeTestOperation(ether.id, { hash: '0xa', transactionRaw })
  const mainAccount = { ...ether, subAccounts: [token], pendingOperations: [sent] }
  const ask = (hash: string, enabled = true) =>
    handlesEditTransaction({
      account: mainAccount,
      mainAccount,
      operation: makeTestOperation('token', { hash }),
      bridge: { isEditableOperation: () => true } as Partial<AccountBridge> as AccountBridge,
      featureFlags: {
        evm: { enabled, supportedCurrencyIds: ['ethereum'] },
        bitcoin: { enabled: true },
      },
    })
  expect(ask('0xa')?.params).toMatchObject({
    account: token,
    parentAccount: mainAccount,
    transactionHash: '0xa',
    transactionRaw,
  })
  expect(ask('0xb')).toBeUndefined()
  expect(ask('0xa', false)).toBeUndefined()
})

const delegation = (validatorAddress: string, rewards = 0): StakingDelegation => ({
  validatorAddress,
  amount: number(10),
  pendingRewards: number(rewards),
  status: 'bonded',
})
const stake = (...delegations: StakingDelegation[]) => ({
  stakingResources: { ...emptyStakingResources(), delegations },
})

it.each([
  ['explains staking first', makeAccount('monad', stake()), 'MODAL_EVM_REWARDS_INFO'],
  ['stakes more', makeAccount('monad', stake(delegation('a'))), 'MODAL_EVM_DELEGATE'],
  [
    'tells how to fill an empty account',
    makeAccount('monad', { ...stake(), spendableBalance: number(0) }),
    'MODAL_NO_FUNDS_STAKE',
  ],
  ['has nobody who stakes', makeAccount('polygon'), undefined],
])('%s', (_what, account, modal) => {
  const store = createStore()
  const { result } = renderHook(() => useStakeActions({ account }), {
    wrapper: ({ children }) => (
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <MemoryRouter>{children}</MemoryRouter>
        </I18nextProvider>
      </Provider>
    ),
  })
  act(() => result.current.find(({ key }) => key === 'Stake')?.onClick())
  expect(Object.keys(store.getState().modals)).toEqual(modal ? [modal] : [])
})

function FirstRow({ rows }: { rows: HistoryOperationRow[] }) {
  const [first] = useHistoryTable(rows).getRowModel().rows
  return first
    ?.getVisibleCells()
    .map(({ id, column, getContext }) => (
      <div key={id}>{flexRender(column.columnDef.cell, getContext())}</div>
    ))
}

it('lists how much has moved between validators, not what that has cost', async () => {
  const contractPayload = encodeFunctionData({
    abi: seiStaking,
    functionName: 'redelegate',
    args: ['a', 'b', 3_000_000n],
  })
  const operation = makeTestOperation('', { type: 'REDELEGATE', extra: { contractPayload } })
  const facts = { parentAccount: undefined, isPending: false, isUnread: false }
  const row = new HistoryOperationRow({ operation, account: makeAccount('sei_evm'), ...facts })
  await act(async () => void render(<FirstRow rows={[row]} />, { wrapper: World }))
  expect(await screen.findByText('3 SEI')).toBeTruthy()
})

it('offers the largest reward first, and moves only what the chain lets go', () => {
  const account = makeAccount(
    'sei_evm',
    stake(delegation('a', 5), delegation('b', 9), delegation('c')),
  )
  expect(listRewards(account).map(({ id }) => id)).toEqual(['b', 'a'])

  const moving = (count: number, days: number): Account => ({
    ...account,
    stakingResources: {
      ...emptyStakingResources(),
      redelegations: Array.from({ length: count }, (_, index) => ({
        validatorSrcAddress: 'x',
        validatorDstAddress: index === 0 ? 'b' : `y${index}`,
        amount: number(1),
        completionDate: new Date(Date.now() + days * 86_400_000),
      })),
    },
  })
  const canMove = (holder: Account) => ['a', 'b'].map(id => canRedelegate(holder, delegation(id)))
  expect(canMove(moving(1, 1))).toEqual([true, false])
  expect(canMove(moving(7, 1))).toEqual([false, false])
  expect(canMove(moving(7, -1))).toEqual([true, true])
})

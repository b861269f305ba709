import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { supplyHost } from '#design/host/host.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AccountsAddedBackground } from './frame/accounts-added-background.tsx'
import { AccountsAddedStep } from './result/accounts-added-step.tsx'
import { AccountsWarningStep } from './result/accounts-warning-step.tsx'
import { FundAccountStep } from './result/fund-account-step.tsx'
import { useFundingActions } from './result/funding-actions.ts'
import { SelectAccountStep } from './result/select-account-step.tsx'
import { ScanView } from './scan/add-account-scan-step.tsx'
import type { ScanViewModel } from './scan/use-scan-view-model.ts'

// The drawer that adds accounts, in the states that a quick device hardly shows.

supplyHost({ isCurrencyTradeable: () => true })

const bitcoin = getCryptoCurrencyById('bitcoin')
const nothing = () => {}

const makeAccount = (index: number, derivationMode: string, coins: number) =>
  makeTestAccount(`bc1q${index}${derivationMode}w508d6qejxtdg4y5r3zarvary0c5xw7`, {
    currency: bitcoin,
    index,
    derivationMode,
    used: coins > 0,
    balance: new BigNumber(coins).shiftedBy(8),
  })
const used = [0, 1, 2].map(index => makeAccount(index, 'native_segwit', 1.25 / (index + 1)))
const legacy = makeAccount(0, '', 0.004)
const created = makeAccount(3, 'native_segwit', 0)

function Drawers({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    const latest = { price: 64_000, time: Date.now() }
    store.dispatch(receiveRates({ 'USD bitcoin': { latest } }))
    return store
  })
  return (
    <Provider store={store}>
      <div className="grid grid-cols-2 gap-24">{children}</div>
    </Provider>
  )
}

const Drawer = ({ children }: { children: ReactNode }) => (
  <div
    className="relative isolate flex flex-col overflow-hidden bg-canvas-sheet px-16 pt-64 text-base"
    style={{ height: 700 }}
  >
    {children}
  </div>
)

const view: ScanViewModel = {
  currency: bitcoin,
  newAccountSchemes: ['native_segwit', 'taproot', 'segwit', ''],
  importable: [],
  creatable: [],
  imported: [],
  alreadyEmptyAccount: undefined,
  scanning: false,
  error: undefined,
  selectedIds: [],
  showAllCreatedAccounts: false,
  stop: nothing,
  retry: nothing,
  selectExisting: nothing,
  toggleAccount: nothing,
  selectAll: nothing,
  deselectAll: nothing,
  toggleShowAllCreatedAccounts: nothing,
  addSelected: nothing,
}

const many = Array.from({ length: 20 }, (_, index) => ({ ...used[0], id: `many ${index}`, index }))
/** Somebody has paid to each address. */
export const EndlessScan = () => (
  <Drawers>
    <Drawer>
      <ScanView {...view} scanning importable={many as typeof used} />
    </Drawer>
  </Drawers>
)

export const Scans = () => (
  <Drawers>
    <Drawer>
      <ScanView {...view} scanning />
    </Drawer>
    <Drawer>
      <ScanView {...view} scanning importable={used} selectedIds={used.map(({ id }) => id)} />
    </Drawer>
    <Drawer>
      <ScanView
        {...view}
        importable={[...used, legacy]}
        selectedIds={used.map(({ id }) => id)}
        creatable={[created]}
      />
    </Drawer>
    <Drawer>
      <ScanView
        {...view}
        imported={[...used, created]}
        creatable={[]}
        alreadyEmptyAccount={created}
      />
    </Drawer>
  </Drawers>
)

const proceed = { text: 'Continue', onClick: nothing }

export const Results = () => (
  <Drawers>
    <Drawer>
      <AccountsAddedBackground currentStep="ACCOUNTS_ADDED" />
      <AccountsAddedStep accounts={used} onEdit={nothing} proceed={proceed} onClose={nothing} />
    </Drawer>
    <Drawer>
      <AccountsAddedBackground currentStep="ACCOUNTS_WARNING" />
      <AccountsWarningStep
        reason="ALREADY_EMPTY_ACCOUNT"
        currency={bitcoin}
        accounts={[created]}
        proceed={proceed}
        onClose={nothing}
      />
    </Drawer>
    <Drawer>
      <AccountsAddedBackground
        currentStep="ACCOUNTS_WARNING"
        warningReason="NO_ASSOCIATED_ACCOUNTS"
      />
      <AccountsWarningStep
        reason="NO_ASSOCIATED_ACCOUNTS"
        currency={getCryptoCurrencyById('hedera')}
        accounts={[]}
        proceed={proceed}
        onClose={nothing}
      />
    </Drawer>
    <Drawer>
      <SelectAccountStep accounts={[...used, legacy]} onSelected={nothing} />
    </Drawer>
    <Drawer>
      <Funding />
    </Drawer>
  </Drawers>
)

const Funding = () => (
  <FundAccountStep currency={bitcoin} actions={useFundingActions(bitcoin)} onAction={nothing} />
)

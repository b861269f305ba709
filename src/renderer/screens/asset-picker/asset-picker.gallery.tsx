import { type ReactNode, useEffect, useState } from 'react'
import { Provider } from 'react-redux'
import {
  makeTestAccount,
  makeTestTokenAccount,
  testToken,
} from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { receiveRates } from '#core/countervalues/countervalues.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { DialogContent, Dialog as DialogFrame } from '#design/norva/surfaces/dialog/dialog.tsx'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { AccountSelectionStep } from './accounts/account-selection-step.tsx'
import { AssetList } from './assets/asset-list.tsx'
import { EmptyAssetList } from './assets/empty-asset-list.tsx'
import { ModularDrawerError } from './assets/modular-drawer-error.tsx'
import { EmbeddedAssetPicker } from './dialog/embedded-asset-picker.tsx'
import { openDialog } from './dialog/modular-dialog.slice.ts'
import { NetworkSelectionStep } from './networks/network-selection-step.tsx'
import { InterestRateTag } from './rows/interest-rate-tag.tsx'
import { MarketPriceIndicator } from './rows/market-price-indicator.tsx'

// The steps of the asset picker, without the service that lists the assets.

const nothing = () => {}
const account = makeTestAccount('0x9858EfFD232B4033E47d90003D41EC34EcaEda94', {
  balance: new BigNumber(1.5).shiftedBy(18),
})
const token = makeTestTokenAccount(account, { balance: new BigNumber(120_500_000) })
const others = [1, 2, 3].map(index =>
  makeTestAccount(`0x${index}8EfFD232B4033E47d90003D41EC34EcaEda94`, {
    index,
    balance: new BigNumber(0.1 * index).shiftedBy(18),
  }),
)

function Dialogs({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(replaceAccounts([{ ...account, subAccounts: [token] }, ...others]))
    const time = Date.now()
    store.dispatch(
      receiveRates({
        'USD ethereum': { latest: { price: 2500, time } },
        [`USD ${testToken.id}`]: { latest: { price: 1, time } },
      }),
    )
    return store
  })
  return (
    <Provider store={store}>
      <div className="grid grid-cols-2 gap-24">{children}</div>
    </Provider>
  )
}

const Dialog = ({ children }: { children: ReactNode }) => (
  <div className="flex h-480 flex-col overflow-hidden rounded-2xl bg-canvas-sheet px-16 pt-24">
    {children}
  </div>
)

const assets = ['bitcoin', 'ethereum', 'ripple', 'solana'].map((id, index) => ({
  ...getCryptoCurrencyById(id),
  disabled: index > 1,
  leftElement: index === 1 && (
    <InterestRateTag
      interestRate={{ value: 0.0457, type: 'APY' }}
      interestRatePercentageRounded={4.57}
    />
  ),
  rightElement: <MarketPriceIndicator percent={1.2 - index} price="$2,500.00" />,
}))

export const Assets = () => (
  <Dialogs>
    <Dialog>
      <AssetList fillAvailableHeight assets={assets} onClick={nothing} />
    </Dialog>
    <Dialog>
      <ModularDrawerError onClick={nothing} />
      <EmptyAssetList />
    </Dialog>
  </Dialogs>
)

const networks = ['ethereum', 'polygon', 'arbitrum', 'bsc'].map(parentCurrencyId => ({
  ...testToken,
  id: parentCurrencyId === 'ethereum' ? testToken.id : `${parentCurrencyId}/erc20/test`,
  parentCurrencyId,
}))

export const NetworksAndAccounts = () => (
  <Dialogs>
    <Dialog>
      <NetworkSelectionStep
        networks={networks}
        networksConfiguration={{ leftElement: 'numberOfAccounts', rightElement: 'balance' }}
        selectableNetworkIds={['ethereum', 'polygon']}
        onNetworkSelected={nothing}
      />
    </Dialog>
    <Dialog>
      <AccountSelectionStep asset={testToken} uiUseCase="perpetuals" />
    </Dialog>
  </Dialogs>
)

// Without a service, it offers what the wallet knows by itself.
registerCoinModules([
  { family: 'bitcoin', currencyIds: ['bitcoin', 'litecoin', 'dogecoin'] },
] as CoinModuleDescriptor[])

export const Embedded = () => (
  <Dialogs>
    <DialogFrame open height="fixed">
      <DialogContent>
        <EmbeddedAssetPicker />
      </DialogContent>
    </DialogFrame>
    <Opener />
  </Dialogs>
)

function Opener() {
  const dispatch = useAppDispatch()
  useEffect(() => {
    dispatch(openDialog({ presentation: 'embedded', onAssetSelected: nothing }))
  }, [dispatch])
  return null
}

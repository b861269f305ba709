import { useState } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { UiButton } from '../kit/elements/ui-button.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { uiIcons } from '../kit/icons/ui-icons.ts'
import { Box } from '../layout/box.tsx'
import { NotEnoughBalanceForUnstakingAlert } from './not-enough-balance-for-unstaking-alert.tsx'
import { SpendableBanner } from './spendable-banner.tsx'
import { TopBanner } from './top-banner.tsx'
import { UtxoWarningBanner } from './utxo-warning-banner.tsx'

const bitcoin = getCryptoCurrencyById('bitcoin')
const cosmos = getCryptoCurrencyById('cosmos')
const account = await generateMockAccount('gallery', { currency: bitcoin })
const staking = await generateMockAccount('gallery', { currency: cosmos })

supplyFakeHost({
  getErrorHelpUrl: () => 'https://help.test',
  useSwapCurrencyIds: () => ({ data: ['cosmos'] }),
  useRampCatalogCurrencies: () => ({ isCurrencyAvailable: id => id === 'cosmos' }),
})

registerCoinModules([
  {
    family: 'bitcoin',
    currencyIds: ['bitcoin'],
    loadSetup: async () => ({
      accountBridge: { estimateMaxSpendable: async () => new BigNumber(12_345_678) } as object,
      currencyBridge: {},
    }),
  } as unknown as CoinModuleDescriptor & { accountBridge: FamilyBridge },
])

const Icon = uiIcons.WarningMedium

export const Top = () => (
  <>
    <TopBanner
      status="warning"
      content={{ Icon, message: 'Staking is closed until tomorrow' }}
      link={{ href: 'https://status.test', text: 'Service status' }}
    />
    <TopBanner
      status="orange"
      bannerId="cache"
      dismissable
      content={{ message: 'Old data can go', right: <UiButton variant="shade">Clean up</UiButton> }}
    />
    <TopBanner dismissable content={{ Icon, message: 'A long message '.repeat(14) }} />
    <TopBanner status="alertRed" content={{ message: 'This coin is leaving the wallet' }} />
  </>
)

export const Spendable = () => <SpendableBanner account={account} />

export const Utxo = () => <UtxoWarningBanner />

export function Unstaking() {
  const [closed, setClosed] = useState(0)
  const close = () => setClosed(closed + 1)
  return (
    <Box flow={3} width={480}>
      <NotEnoughBalanceForUnstakingAlert account={staking} onClose={close} />
      <NotEnoughBalanceForUnstakingAlert account={account} onClose={close} />
    </Box>
  )
}

import { useState } from 'react'
import { PillTabs } from '#design/older/choices/pill-tabs.tsx'
import { WalletIcon } from '#design/older/icons/desktop-icons.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { GalleryWallet } from '#renderer/screens/balance/gallery-wallet.tsx'
import { CounterValueSelect } from './counter-value-select.tsx'
import { InlineSelect, LabelledSelect } from './labelled-select.tsx'
import { SizedButton } from './sized-button.tsx'

const options = [
  { value: 'all', label: 'All coins' },
  { value: 'starred', label: 'Favourites' },
]

export function Widgets() {
  const [ticker, setTicker] = useState('eur')
  return (
    <GalleryWallet>
      <Box gap={24} alignItems="flex-start">
        <CounterValueSelect
          counterCurrency={ticker}
          setCounterCurrency={setTicker}
          supportedCounterCurrencies={['usd', 'eur', 'gbp', 'chf']}
        />
        <LabelledSelect label="Show" options={options} defaultValue={options[0]} />
        <InlineSelect label="Sort by" options={options} defaultValue={options[1]} />
        <PillTabs initialActiveIndex={1} onTabChange={() => {}}>
          <span>Installed</span>
          <span>Catalogue</span>
        </PillTabs>
        <Box horizontal gap={8}>
          <SizedButton>Small</SizedButton>
          <SizedButton big>Big</SizedButton>
          <SizedButton variant="shade">Shade</SizedButton>
          <SizedButton Icon={WalletIcon} aria-label="Wallet" />
        </Box>
      </Box>
    </GalleryWallet>
  )
}

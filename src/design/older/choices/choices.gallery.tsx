import { useState } from 'react'
import { Button } from '../buttons/button.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { Box } from '../layout/box.tsx'
import { StableWidthBoldText } from './stable-width-bold-text.tsx'
import { TabBar } from './tab-bar.tsx'
import { ToggleButton } from './toggle-button.tsx'
import { ToggleSwitch } from './toggle-switch.tsx'
import { WalletSyncEntryPointView } from './wallet-sync-entry-point-view.tsx'

supplyFakeHost({
  useWalletSyncEntryPoint: () => ({
    shouldDisplayEntryPoint: true,
    onClickEntryPoint: () => {},
    entryPointComponent: ({ onPress }) => <Button onClick={onPress}>Sync your wallet</Button>,
    page: 'Gallery',
    openDrawer: () => {},
    closeDrawer: () => {},
  }),
})

export function Toggles() {
  const [mode, setMode] = useState('claim')
  const [isOn, setOn] = useState(true)
  const toggle = { isChecked: isOn, onChange: setOn }
  return (
    <Box gap={16}>
      <Box width={300}>
        <ToggleButton
          value={mode}
          onChange={setMode}
          options={[
            { value: 'compound', label: 'Compound' },
            { value: 'claim', label: 'Claim' },
            { value: 'later', label: 'Later', disabled: true },
          ]}
        />
      </Box>
      <Box horizontal alignItems="center" gap={16}>
        <ToggleSwitch aria-label="Default" {...toggle} />
        <ToggleSwitch aria-label="Medium" medium {...toggle} />
        <ToggleSwitch aria-label="Small" small {...toggle} />
        <ToggleSwitch aria-label="Coloured" forceBgColor="positiveGreen" {...toggle} />
        <ToggleSwitch aria-label="Disabled" disabled {...toggle} />
      </Box>
      <Box horizontal alignItems="center" gap={4}>
        <StableWidthBoldText isBold={isOn}>Turns bold with the switches</StableWidthBoldText>
        and moves nothing
      </Box>
    </Box>
  )
}

const tabs = ['Accounts', 'Assets', 'Transaction history', 'More']

export const Tabs = () => (
  <Box gap={16}>
    <TabBar tabs={tabs} onIndexChange={() => {}} defaultIndex={2} separator />
    <TabBar tabs={tabs} onIndexChange={() => {}} short height={40} fontSize={14} />
    <TabBar tabs={tabs} onIndexChange={() => {}} fullWidth separator />
  </Box>
)

export const WalletSync = () => <WalletSyncEntryPointView entryPoint="gallery" />

import { useState } from 'react'
import { Button } from '../buttons/button.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { Popover } from './popover.tsx'
import { Radio } from './radio.tsx'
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

export function Popovers() {
  return (
    <Box horizontal justifyContent="space-around" px={128} py={80}>
      {(['left', 'top', 'bottom', 'right'] as const).map(position => (
        <Popover
          key={position}
          position={position}
          content={
            <Text fontSize={3}>
              Claimed rewards are paid out to the account. Compounded ones are staked at once.
            </Text>
          }
        >
          <Box horizontal alignItems="center" gap={4}>
            {position}
            <StrokeIcons.Information size="S" />
          </Box>
        </Popover>
      ))}
    </Box>
  )
}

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

const variants = ['default', 'main', 'success', 'error'] as const

export function Radios() {
  const [choice, setChoice] = useState('1')
  return (
    <Box gap={16}>
      {variants.map(variant => (
        <Radio key={variant} name={variant} currentValue={choice} onChange={setChoice}>
          <Radio.Element variant={variant} value={1} label={`The first, ${variant}`} />
          <Radio.Element variant={variant} value={2} label="The second" />
        </Radio>
      ))}
      <Radio name="cards" currentValue={choice} onChange={setChoice}>
        <Radio.Element outlined value={1} label="A card" />
        <Radio.Element outlined value={2} label="Another card" />
      </Radio>
      <Radio name="disabled" currentValue={choice} onChange={setChoice}>
        <Radio.Element disabled value={1} label="Disabled" />
        <Radio.Element disabled outlined value={2} label="Disabled card" />
      </Radio>
      <Radio name="tiles" currentValue={choice} onChange={setChoice}>
        <Radio.ListElement value={1} label="A tile" />
        <Radio.ListElement value={2} label="Another tile" />
        <Radio.ListElement value={3} label="Disabled tile" disabled />
      </Radio>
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

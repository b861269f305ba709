import { useState } from 'react'
import { AnalyticsDrawerContext } from '../../host/analytics-drawer.ts'
import { IconArrowRight, IconCheck } from '../icons/desktop-icons.tsx'
import { Box } from '../layout/box.tsx'
import { Button } from './button.tsx'
import { CheckBox } from './check-box.tsx'
import { CopyWithFeedback } from './copy-with-feedback.tsx'
import { TrackedButton } from './tracked-button.tsx'

const flags = [
  ...(['primary', 'danger', 'lighterPrimary', 'lighterDanger'] as const),
  ...(['outline', 'outlineGrey'] as const),
]

const states = {
  Normal: {},
  Small: { small: true },
  Disabled: { disabled: true },
  Loading: { isLoading: true },
}

export const Buttons = () => (
  <Box flow={4}>
    {Object.entries(states).map(([name, state]) => (
      <Box key={name} horizontal gap={12} alignItems="center">
        {flags.map(flag => (
          <Button key={flag} {...{ [flag]: true }} {...state}>
            {flag}
          </Button>
        ))}
        <Button {...state}>{name}</Button>
      </Box>
    ))}
    <Box horizontal gap={12} p={4} bg="primary.c80" alignSelf="flex-start">
      <Button primary inverted>
        inverted
      </Button>
      <Button danger inverted>
        inverted
      </Button>
    </Box>
  </Box>
)

export const ButtonsWithIcons = () => (
  <Box horizontal gap={12}>
    <Button variant="main" Icon={IconArrowRight}>
      main
    </Button>
    <Button variant="shade" outline Icon={IconCheck} iconPosition="left">
      shade outline
    </Button>
    <Button primary Icon={IconArrowRight} isLoading>
      loading
    </Button>
  </Box>
)

export const TrackedButtons = () => (
  <AnalyticsDrawerContext value={{ analyticsDrawerName: 'Gallery', setAnalyticsDrawerName() {} }}>
    <Box horizontal gap={12}>
      <TrackedButton variant="main">main</TrackedButton>
      <TrackedButton variant="color" big>
        color, big
      </TrackedButton>
      <TrackedButton variant="shade">shade</TrackedButton>
      <TrackedButton variant="color" disabled>
        disabled
      </TrackedButton>
    </Box>
  </AnalyticsDrawerContext>
)

export function CheckBoxes() {
  const [isChecked, setChecked] = useState(true)
  const change = () => setChecked(!isChecked)
  return (
    <Box flow={3}>
      <Box horizontal gap={32}>
        <CheckBox isChecked={isChecked} onChange={change} label="check box" data-testid="check" />
        <CheckBox isChecked={isChecked} onChange={change} label="small" small />
        <CheckBox isChecked={isChecked} onChange={change} label="radio" isRadio />
        <CheckBox isChecked disabled label="disabled" />
      </Box>
      <Box horizontal gap={32}>
        <CheckBox isChecked={!isChecked} onChange={change} label="check box" />
        <CheckBox isChecked={!isChecked} onChange={change} label="small" small />
        <CheckBox isChecked={!isChecked} onChange={change} label="radio" isRadio />
        <CheckBox disabled label="disabled" />
      </Box>
      <Box horizontal gap={32} p={4} bg="primary.c80" alignSelf="flex-start">
        <CheckBox isChecked={isChecked} onChange={change} inverted aria-label="inverted" />
        <CheckBox isChecked={!isChecked} onChange={change} inverted aria-label="inverted" />
      </Box>
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the check box holds one */}
      <label>
        <CheckBox isChecked={isChecked} onChange={change} aria-label="inside a label" /> a label
        around it
      </label>
    </Box>
  )
}

export const CopyAction = () => <CopyWithFeedback text="1 copied text" />

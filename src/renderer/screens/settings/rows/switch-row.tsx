import { Switch } from '#design/norva/controls/switch.tsx'
import { SettingsSectionRow } from './settings-section.tsx'

type SwitchRowProps = {
  title: string
  desc: string
  isOn: boolean
  onChange(isOn: boolean): void
  inset?: boolean
  id?: string
  externalUrl?: string | undefined
  linkText?: string
  switchTestId?: string
  /** Older name of the switch in tests. */
  'data-e2e'?: string
}

export function SwitchRow(props: SwitchRowProps) {
  const { isOn, onChange, switchTestId, id, 'data-e2e': e2eName, ...row } = props
  return (
    <SettingsSectionRow {...row} {...(id && { id, dataTestId: id })}>
      <Switch
        aria-label={row.title}
        data-testid={switchTestId}
        data-e2e={e2eName}
        selected={isOn}
        onChange={onChange}
      />
    </SettingsSectionRow>
  )
}

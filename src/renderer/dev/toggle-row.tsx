import type { ReactNode } from 'react'
import { Switch } from '#design/norva/controls/switch.tsx'

type Props = {
  label: string
  description?: ReactNode
  selected: boolean
  disabled?: boolean
  name?: string
  onChange(isOn: boolean): void
}

export const ToggleRow = ({ label, description, ...toggle }: Props) => (
  <div className="flex items-center justify-between gap-16">
    <div className="flex min-w-0 flex-col">
      <span className="body-2 text-base">{label}</span>
      {description && <span className="body-3 text-muted">{description}</span>}
    </div>
    <Switch aria-label={label} {...toggle} />
  </div>
)

import type { ReactNode } from 'react'
import { Switch } from '#design/norva/controls/switch.tsx'
import { Tag, type TagProps } from '#design/norva/media/tag.tsx'

type StatusFieldCardProps = {
  label: string
  status: { label: string; tone: NonNullable<TagProps['appearance']> }
  value: ReactNode
  /** The same as it is stored. */
  raw?: string
}

export const StatusFieldCard = ({ label, status, value, raw }: StatusFieldCardProps) => (
  <div className="flex flex-col gap-4 rounded-md border border-muted p-12">
    <span className="flex items-center gap-8 body-3">
      {label}
      <Tag size="sm" label={status.label} appearance={status.tone} />
    </span>
    <span className="body-2-semi-bold text-base select-text">{value}</span>
    {raw && <span className="body-4 text-muted select-text">{raw}</span>}
  </div>
)

type ToggleFieldCardProps = {
  label: string
  value: boolean
  onChange(isOn: boolean): void
  note?: string | undefined
}

export const ToggleFieldCard = ({ label, value, onChange, note }: ToggleFieldCardProps) => (
  <div className="flex flex-col gap-4 rounded-md border border-muted p-12">
    <span className="flex items-center gap-8 body-3">
      {label}
      <Tag size="sm" label={value ? 'On' : 'Off'} appearance={value ? 'success' : 'gray'} />
      <Switch className="ms-auto" aria-label={label} selected={value} onChange={onChange} />
    </span>
    {note && <span className="body-3 text-warning">{note}</span>}
  </div>
)

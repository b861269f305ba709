import { dequal } from 'dequal'
import { useState } from 'react'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { SettingsSectionRow } from './settings-section.tsx'

type Choice = { value: string; label: string }

type SelectRowProps = {
  title: string
  desc: string
  choices: readonly Choice[]
  value: string
  onChange(value: string): void
  isSearchable?: boolean
  inset?: boolean
  width?: number
}

export function SelectRow(props: SelectRowProps) {
  const { choices, value, onChange, isSearchable = false, width = 240, ...row } = props
  // For new ones an open list begins at its top again, and Enter would take another than the user has reached.
  const [options, setOptions] = useState(choices)
  if (!dequal(options, choices)) setOptions(choices)
  return (
    <SettingsSectionRow {...row}>
      <SelectInput
        small
        aria-label={row.title}
        width={width}
        isSearchable={isSearchable}
        options={options}
        value={options.find(choice => choice.value === value) ?? null}
        onChange={choice => choice && onChange(choice.value)}
      />
    </SettingsSectionRow>
  )
}

import { SelectInput } from '#design/older/select/select-input.tsx'

type Props<Value extends string> = {
  label: string
  choices: readonly Value[]
  value: NoInfer<Value>
  onChange(value: NoInfer<Value>): void
  /** The label stands above the field. */
  isStacked?: boolean
}

export function ChoiceField<Value extends string>(props: Props<Value>) {
  const { label, choices, value, onChange, isStacked } = props
  const options = choices.map(value => ({ value, label: value }))
  return (
    <div className={`flex gap-8 body-3 ${isStacked ? 'flex-col' : 'items-center justify-between'}`}>
      {label}
      <SelectInput
        small
        aria-label={label}
        width={250}
        isSearchable={false}
        options={options}
        value={options.find(option => option.value === value) ?? null}
        onChange={choice => choice && onChange(choice.value)}
      />
    </div>
  )
}

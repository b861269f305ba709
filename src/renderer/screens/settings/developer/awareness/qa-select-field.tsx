import { Select, type SelectItem } from '#design/norva/menus/select.tsx'

type Props<Option extends SelectItem> = {
  label: string
  value: Option
  options: readonly Option[]
  onChange(option: Option): void
  className?: string
  hideLabel?: boolean
}

export function QaSelectField<Option extends SelectItem>(props: Props<Option>) {
  const { label, value, options, onChange, className = '', hideLabel = false } = props
  return (
    <div className={`flex min-w-[220px] flex-col gap-4 ${className}`}>
      {!hideLabel && <span className="body-3-semi-bold text-muted">{label}</span>}
      <Select
        aria-label={label}
        items={options}
        value={value.value}
        onValueChange={chosen => {
          const option = options.find(({ value }) => value === chosen)
          if (option) onChange(option)
        }}
      />
    </div>
  )
}

import { TextInput } from '#design/norva/controls/text-input.tsx'

type Props<Name extends string> = {
  names: readonly Name[]
  value: Record<Name, string>
  onChange(value: Record<Name, string>): void
}

/** One field for each text of a record. */
export const TextFields = <Name extends string>({ names, value, onChange }: Props<Name>) => (
  <div className="grid w-full grid-cols-2 gap-12">
    {names.map(name => (
      <TextInput
        key={name}
        label={name}
        value={value[name]}
        onChange={event => onChange({ ...value, [name]: event.target.value })}
      />
    ))}
  </div>
)

export const emptyTexts = <Name extends string>(names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, ''])) as Record<Name, string>

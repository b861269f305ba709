import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { emptyTexts, TextFields } from '../entries/text-fields.tsx'

type Props<Name extends string> = {
  /** Of one record. */
  label: string
  names: readonly Name[]
  value: readonly Record<Name, string>[]
  onChange(value: Record<Name, string>[]): void
}

/** A list of records, each of which has the same texts. */
export const RecordsField = <Name extends string>(props: Props<Name>) => {
  const { label, names, value, onChange } = props
  return (
    <>
      {value.map((record, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a record is its place
        <fieldset key={place} className="flex flex-col gap-12 rounded-md border border-muted p-12">
          <legend className="px-4 body-3 text-muted">
            {label} {place + 1}
          </legend>
          <TextFields
            names={names}
            value={record}
            onChange={changed => onChange(value.with(place, changed))}
          />
          <ActionButton
            size="sm"
            appearance="red"
            className="self-start"
            onClick={() => onChange(value.toSpliced(place, 1))}
          >
            Remove
          </ActionButton>
        </fieldset>
      ))}
      <ActionButton
        size="sm"
        appearance="gray"
        className="self-start"
        onClick={() => onChange([...value, emptyTexts(names)])}
      >
        Add {label.toLowerCase()}
      </ActionButton>
    </>
  )
}

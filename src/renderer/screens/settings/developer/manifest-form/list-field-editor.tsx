import { useState } from 'react'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { FieldLabel } from './field-label.tsx'
import { type JudgedFieldProps, toFieldLook } from './field-props.ts'
import { useReportedValue } from './use-reported-value.ts'
import { ValueChips } from './value-chips.tsx'

type Props = JudgedFieldProps & { initialValue: string[] }

/** Any texts. Enter adds one. */
export function ListFieldEditor(props: Props) {
  const { fieldName, initialValue, optional } = props
  const [list, setList] = useReportedValue(props, initialValue)
  const [entry, setEntry] = useState('')

  return (
    <div className="flex flex-col gap-8">
      <FieldLabel fieldName={fieldName} optional={optional} />
      <TextInput
        aria-label={fieldName}
        value={entry}
        onChange={event => setEntry(event.target.value)}
        onKeyDown={event => {
          if (event.key !== 'Enter' || list.includes(entry) || entry.trim() === '') return
          setList([...list, entry])
          setEntry('')
        }}
        {...toFieldLook(props)}
      />
      <ValueChips
        values={list}
        onRemove={removed => setList(list.filter(value => value !== removed))}
      />
    </div>
  )
}

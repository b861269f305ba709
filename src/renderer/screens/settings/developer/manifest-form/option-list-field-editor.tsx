import { useState } from 'react'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { FieldLabel } from './field-label.tsx'
import { type JudgedFieldProps, toFieldLook } from './field-props.ts'
import { useReportedValue } from './use-reported-value.ts'
import { ValueChips } from './value-chips.tsx'

type Props = JudgedFieldProps & { initialValue: string[]; options?: readonly string[] }

/** Texts that are offered, and any other. */
export function OptionListFieldEditor(props: Props) {
  const { fieldName, initialValue, optional, options = [], parseCheck } = props
  const [selected, setSelected] = useReportedValue(props, initialValue)
  const [offered, setOffered] = useState(() => options.filter(one => !initialValue.includes(one)))
  const [text, setText] = useState('')

  function add(value: string) {
    setOffered(offered.filter(other => other !== value))
    if (!selected.includes(value)) setSelected([...selected, value])
  }

  return (
    <div className="flex flex-col gap-8">
      <FieldLabel fieldName={fieldName} optional={optional} />
      <SelectInput
        blurInputOnSelect
        aria-label={fieldName}
        options={offered.map(value => ({ value, label: value }))}
        value={null}
        inputValue={text}
        onInputChange={setText}
        onChange={choice => choice && add(choice.value)}
        onKeyDown={event => {
          if (event.key !== 'Enter' || !text) return
          event.preventDefault()
          add(text)
          setText('')
          if (event.target instanceof HTMLElement) event.target.blur()
        }}
        noOptionsMessage={() => 'No more option available'}
        placeholder={toFieldLook(props).placeholder}
        error={!parseCheck}
      />
      <ValueChips
        values={selected}
        onRemove={removed => {
          setSelected(selected.filter(value => value !== removed))
          setOffered([...offered, removed])
        }}
      />
    </div>
  )
}

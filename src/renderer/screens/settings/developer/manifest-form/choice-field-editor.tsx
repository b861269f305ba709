import { FieldLabel } from './field-label.tsx'
import type { FieldProps } from './field-props.ts'
import { useReportedValue } from './use-reported-value.ts'

type Selection = string | string[]

type Props = FieldProps & {
  choices: readonly string[]
  multipleChoices: boolean
  initialValue?: Selection | undefined
}

/** One of a few values, or several of them. */
export function ChoiceFieldEditor(props: Props) {
  const { choices, fieldName, optional, multipleChoices, initialValue = [] } = props
  const [selection, setSelection] = useReportedValue<Selection>(props, initialValue)

  function choose(choice: string) {
    if (!multipleChoices || !Array.isArray(selection)) setSelection(choice)
    else if (selection.includes(choice)) setSelection(selection.filter(other => other !== choice))
    else setSelection([...selection, choice])
  }

  const isMissing = !optional && selection.length === 0
  return (
    <div className="flex flex-col gap-4">
      <FieldLabel fieldName={fieldName} optional={optional} />
      <fieldset
        aria-label={fieldName}
        className={`flex flex-wrap gap-8 p-4 ${isMissing ? 'rounded-sm outline -outline-offset-1 outline-error' : ''}`}
      >
        {choices.map(choice => {
          const isActive = Array.isArray(selection)
            ? selection.includes(choice)
            : selection === choice
          return (
            <button
              key={choice}
              type="button"
              aria-pressed={isActive}
              className={`cursor-pointer rounded-full px-12 py-4 body-3 outline-focus focus-visible:outline-2 ${isActive ? 'bg-active-subtle text-active' : 'bg-muted text-muted'}`}
              onClick={() => choose(choice)}
            >
              {choice}
            </button>
          )
        })}
      </fieldset>
    </div>
  )
}

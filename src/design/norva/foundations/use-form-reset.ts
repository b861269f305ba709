import { type RefObject, useEffect } from 'react'

type Options = {
  /** The element that wraps the native input. */
  inputRef: RefObject<HTMLElement | null>
  checked: boolean
  setChecked(checked: boolean): void
  /** The `form` attribute that ties the input to a form elsewhere on the page. */
  form?: string
}

/** Makes a drawn check box follow its native input when the form is reset. */
export function useFormReset({ inputRef, checked, setChecked, form: formId }: Options) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: another form id is another form
  useEffect(() => {
    const input = inputRef.current?.querySelector('input')
    const form = input?.form
    if (!input || !form) return

    let tick: ReturnType<typeof setTimeout> | undefined
    // The browser restores the input only after the event.
    const followReset = () => {
      tick = setTimeout(() => {
        if (input.checked !== checked) setChecked(input.checked)
      })
    }
    form.addEventListener('reset', followReset)
    return () => {
      clearTimeout(tick)
      form.removeEventListener('reset', followReset)
    }
  }, [inputRef, checked, setChecked, formId])
}

import { type ChangeEvent, type CompositionEvent, useState } from 'react'

/**
 * For a field that rewrites what is typed. An input method, as for Japanese, writes its text twice
 * when the field changes under it, so that text stands untouched until it is finished.
 */
export function useComposedText(type: (input: HTMLInputElement) => void) {
  const [composition, setComposition] = useState<string>()
  return {
    /** What the field shows meanwhile. */
    composition,
    handlers: {
      onChange({ target, nativeEvent }: ChangeEvent<HTMLInputElement>) {
        if ((nativeEvent as InputEvent).isComposing) setComposition(target.value)
        else type(target)
      },
      onCompositionEnd({ currentTarget }: CompositionEvent<HTMLInputElement>) {
        setComposition(undefined)
        type(currentTarget)
      },
    },
  }
}

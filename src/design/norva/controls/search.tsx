import { useEffect, useEffectEvent, useRef } from 'react'
import { useDebounce } from '#core/async/use-debounce.ts'
import { SearchInput } from '#design/norva/controls/search-input.tsx'

type Props = {
  value: string
  placeholder?: string
  /** Milliseconds without typing after which the text counts. */
  debounceTime?: number
  autoFocus?: boolean
  onChange(value: string): void
  onDebouncedChange?(value: string, previous: string): void
  'data-testid'?: string
}

export function Search({ value, placeholder, debounceTime = 500, autoFocus = true, ...on }: Props) {
  const settled = useDebounce(value, debounceTime)
  const reported = useRef(value)
  const report = useEffectEvent((previous: string) => on.onDebouncedChange?.(settled, previous))

  useEffect(() => {
    const previous = reported.current
    if (settled === previous) return
    reported.current = settled
    report(previous)
  }, [settled])

  return (
    <SearchInput
      autoFocus={autoFocus}
      aria-label={placeholder}
      data-testid={on['data-testid']}
      placeholder={placeholder}
      value={value}
      onChange={event => on.onChange(event.target.value)}
    />
  )
}

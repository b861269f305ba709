import { useEffect, useEffectEvent, useState } from 'react'
import type { FieldProps } from './field-props.ts'

/** An editor's own value. The form hears of each one, also of the first. */
export function useReportedValue<Value>({ path, handleChange }: FieldProps, initialValue: Value) {
  const [value, setValue] = useState(initialValue)
  const report = useEffectEvent((value: Value) => handleChange(path, value))
  useEffect(() => report(value), [value])
  return [value, setValue] as const
}

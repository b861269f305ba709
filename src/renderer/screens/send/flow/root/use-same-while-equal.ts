import { useState } from 'react'
import { shallowEqual } from 'react-redux'

/** The same object for as long as all its members are the same. */
export function useSameWhileEqual<Value extends object>(value: Value): Value {
  const [kept, keep] = useState(value)
  if (shallowEqual(kept, value)) return kept
  keep(value)
  return value
}

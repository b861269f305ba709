import { useState } from 'react'

/** What the initialiser gave when the element was first drawn. */
export function useConstant<Value>(initialise: () => Value): Value {
  const [value] = useState(initialise)
  return value
}

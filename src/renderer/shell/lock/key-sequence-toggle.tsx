import { type ReactNode, useEffect, useState } from 'react'

/** Shows its children after the keys of `sequence`, and hides them after the same keys. */
export function KeySequenceToggle({
  sequence,
  children,
}: {
  sequence: string
  children: ReactNode
}) {
  const [isVisible, setVisible] = useState(false)

  useEffect(() => {
    let position = 0
    function follow({ key }: KeyboardEvent) {
      position = key === sequence[position] ? position + 1 : 0
      if (position < sequence.length) return
      position = 0
      setVisible(visible => !visible)
    }
    window.addEventListener('keypress', follow)
    return () => window.removeEventListener('keypress', follow)
  }, [sequence])

  return isVisible ? children : null
}

import { type ReactNode, useLayoutEffect, useState } from 'react'
import { createPortal } from 'react-dom'
import { createSafeContext } from '#design/norva/foundations/safe-context.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type Header = {
  place: HTMLElement | null
  /** Takes the header until the answer is called. */
  claim(): () => void
}

const [HeaderProvider, useHeader] = createSafeContext<Header>('ExecutorHeader')

/** A close button, unless something inside the dialog brings a header of its own. */
export function ExecutorHeader({ onClose, children }: { onClose(): void; children: ReactNode }) {
  const [place, setPlace] = useState<HTMLElement | null>(null)
  const [claims, setClaims] = useState(0)
  const [claim] = useState(() => () => {
    setClaims(count => count + 1)
    return () => setClaims(count => count - 1)
  })
  return (
    <HeaderProvider value={{ place, claim }}>
      <div ref={setPlace} className="shrink-0" />
      {claims === 0 && <DialogHeader onClose={onClose} />}
      {children}
    </HeaderProvider>
  )
}

/** What stands in it takes the place of the dialog's own header. */
export function ExecutorHeaderSlot({ children }: { children?: ReactNode }) {
  const { place, claim } = useHeader({ consumerName: 'ExecutorHeaderSlot', contextRequired: true })
  useLayoutEffect(() => claim(), [claim])
  return place && createPortal(children, place)
}

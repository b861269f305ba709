import { type ReactNode, useLayoutEffect, useState } from 'react'
import { createSafeContext } from '../foundations/safe-context.tsx'

const glows = {
  info: 'bg-gradient-muted',
  success: 'bg-gradient-success',
  error: 'bg-gradient-error',
}

export type StatusTone = keyof typeof glows

type StatusBackground = { setTone(tone: StatusTone | undefined): void }

const [StatusBackgroundProvider, useStatusBackground] = createSafeContext<StatusBackground>(
  'DialogStatusBackgroundProvider',
)

/** Stands within a `DialogContent`, which then glows in the colour of the status that it shows. */
export function DialogStatusBackgroundProvider({ children }: { children?: ReactNode }) {
  const [tone, setTone] = useState<StatusTone>()
  return (
    <StatusBackgroundProvider value={{ setTone }}>
      {tone && (
        <div
          aria-hidden="true"
          data-slot="dialog-status-background"
          data-tone={tone}
          className={`pointer-events-none absolute inset-0 -z-1 ${glows[tone]}`}
        />
      )}
      {children}
    </StatusBackgroundProvider>
  )
}

/** Tints the dialog, if there is one, for as long as the caller is shown. */
export function useDialogTone(tone: StatusTone | undefined) {
  const { setTone } = useStatusBackground({ consumerName: 'useDialogTone', contextRequired: false })
  useLayoutEffect(() => {
    setTone?.(tone)
    return () => setTone?.(undefined)
  }, [setTone, tone])
}

import type { ReactNode } from 'react'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { useHolderHint } from './use-holder-hint.ts'

/** The wallet is at work with the device, and there is nothing to do. */
export function DeviceActionLoadingScreen({ children }: { children?: ReactNode }) {
  const holderHint = useHolderHint()
  const text = children || holderHint
  return (
    <div className="flex min-h-208 w-full flex-col items-center justify-center gap-24 text-center">
      <LoadingSpinner size={40} />
      {text && <div className="body-2 wrap-anywhere text-balance text-muted">{text}</div>}
    </div>
  )
}

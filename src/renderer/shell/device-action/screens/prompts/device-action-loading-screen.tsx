import type { ReactNode } from 'react'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'

/** The wallet is at work with the device, and there is nothing to do. */
export function DeviceActionLoadingScreen({ children }: { children?: ReactNode }) {
  return (
    <div className="flex min-h-208 w-full flex-col items-center justify-center gap-24 text-center">
      <LoadingSpinner size={40} />
      {children && <div className="body-2 text-balance text-muted">{children}</div>}
    </div>
  )
}

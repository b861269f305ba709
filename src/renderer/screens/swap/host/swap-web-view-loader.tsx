import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'

/** Covers an app while it loads. */
export const SwapWebViewLoader = ({ isLoading }: { isLoading: boolean }) =>
  isLoading && (
    <div className="absolute inset-0 flex items-center justify-center bg-canvas">
      <LoadingSpinner size={48} />
    </div>
  )

import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'

/** Covers an app until it is there. Most are so soon that a spinner would only flash. */
export const WebviewLoader = ({ isLoading }: { isLoading: boolean }) =>
  isLoading && (
    <div className="absolute inset-0 flex items-center justify-center bg-canvas">
      <div className="transition-opacity delay-400 duration-0 starting:opacity-0">
        <LoadingSpinner size={48} />
      </div>
    </div>
  )

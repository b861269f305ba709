import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'

export function WebviewLoader({ isLoading }: { isLoading: boolean }) {
  return (
    isLoading && (
      <div className="absolute inset-0 flex items-center justify-center bg-base">
        <LoadingSpinner size={40} />
      </div>
    )
  )
}

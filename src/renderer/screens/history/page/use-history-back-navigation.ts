import { useLocation, useNavigate } from 'react-router'

/** Shows a way back to where the user came from, if `readOrigin` finds that in the route's state. */
export function useHistoryBackNavigation(
  readOrigin: (routeState: unknown) => unknown,
  onBack?: () => void,
) {
  const { state } = useLocation()
  const navigate = useNavigate()
  return {
    showBackButton: Boolean(readOrigin(state)),
    navigateBack() {
      onBack?.()
      void navigate(-1)
    },
  }
}

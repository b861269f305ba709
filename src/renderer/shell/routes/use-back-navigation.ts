import { useLocation, useNavigate } from 'react-router'

/** Shows a way back only to those whom another page sent here. */
export function useBackNavigation(
  getBackPath: (routerState: unknown) => string | undefined,
  onBack?: () => void,
) {
  const { state } = useLocation()
  const navigate = useNavigate()
  return {
    showBackButton: Boolean(getBackPath(state)),
    navigateBack() {
      onBack?.()
      void navigate(-1)
    },
  }
}

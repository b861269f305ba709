import { useNavigate } from 'react-router'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { closeAllModals } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { hasScreen } from './route-table.ts'

/**
 * Leads to another page and closes whatever would lie over it. Nothing while no room has that page:
 * the button is then left out.
 */
export function useWayTo(path: string | undefined, state?: object): (() => void) | undefined {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  if (!path || !hasScreen(path)) return undefined
  return () => {
    setDrawer()
    dispatch(closeAllModals())
    void navigate(path, { state })
  }
}

import { useNavigate } from 'react-router'
import { setDrawer } from '../../../screens/history/drawer/drawer.ts'
import { closeAllModals } from '../../store/modals.slice.ts'
import { useAppDispatch } from '../../store/use-store.ts'

/** Goes to another screen and closes whatever would lie over it. */
export function useLeaveFor(): (path: string) => void {
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  return path => {
    setDrawer()
    dispatch(closeAllModals())
    navigate(path)
  }
}

/** The manager, where the user finds these apps at once. */
export const getManagerPath = (appNames: string[] = []) =>
  appNames.length > 0 ? `/manager?q=${encodeURIComponent(appNames.join(', '))}` : '/manager'

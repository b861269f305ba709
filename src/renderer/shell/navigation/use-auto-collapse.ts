import { useCallback, useLayoutEffect, useRef } from 'react'
import { setSidebarCollapsed } from '../store/settings/settings.slice.ts'
import { sidebarCollapsedSelector } from '../store/settings/settings-selectors.ts'
import { useAppDispatch, useAppStore } from '../store/use-store.ts'

/** In pixels of the window. */
const WIDEST_NARROW = 1250

/** Collapses the bar while the window is narrow. Gives the function for what the user chooses. */
export function useAutoCollapse(): (collapsed: boolean) => void {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const isOurs = useRef(false)

  useLayoutEffect(() => {
    let wasNarrow = false
    function follow() {
      const isNarrow = window.innerWidth <= WIDEST_NARROW
      if (isNarrow === wasNarrow) return
      wasNarrow = isNarrow
      const mustChange = isNarrow ? !sidebarCollapsedSelector(getState()) : isOurs.current
      if (!mustChange) return
      isOurs.current = isNarrow
      dispatch(setSidebarCollapsed(isNarrow))
    }
    follow()
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [dispatch, getState])

  return useCallback(
    collapsed => {
      isOurs.current = false
      dispatch(setSidebarCollapsed(collapsed))
    },
    [dispatch],
  )
}

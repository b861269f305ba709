import { useCallback, useLayoutEffect } from 'react'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { setSidebarCollapsed } from '#renderer/shell/store/settings/settings.slice.ts'
import { sidebarCollapsedSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'

/** In pixels of the window. */
const WIDEST_NARROW = 1250

/** There while the bar is closed for want of room, and not by the user: also after a start or a lock. */
const MARK = 'sideBarClosedByWindow'

/** Comes before the first drawing, too, or the bar would still be wide in it. */
export function fitSideBar({ dispatch, getState }: Pick<AppStore, 'dispatch' | 'getState'>): void {
  const isNarrow = window.innerWidth <= WIDEST_NARROW
  if (isNarrow && !sidebarCollapsedSelector(getState())) {
    localStorage.setItem(MARK, 'yes')
    dispatch(setSidebarCollapsed(true))
  } else if (!isNarrow && localStorage.getItem(MARK)) {
    localStorage.removeItem(MARK)
    dispatch(setSidebarCollapsed(false))
  }
}

/** Collapses the bar while the window is narrow. Gives the function for what the user chooses. */
export function useAutoCollapse(): (collapsed: boolean) => void {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()

  useLayoutEffect(() => {
    let wasNarrow: boolean | undefined
    function follow() {
      const isNarrow = window.innerWidth <= WIDEST_NARROW
      if (isNarrow === wasNarrow) return
      wasNarrow = isNarrow
      fitSideBar({ dispatch, getState })
    }
    follow()
    window.addEventListener('resize', follow)
    return () => window.removeEventListener('resize', follow)
  }, [dispatch, getState])

  return useCallback(
    collapsed => {
      localStorage.removeItem(MARK)
      dispatch(setSidebarCollapsed(collapsed))
    },
    [dispatch],
  )
}

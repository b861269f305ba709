import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { isHomePath } from '#renderer/engagement/at-start/is-home-path.ts'
import { developerModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  injectAppStartAwarenessCards,
  listDevAwarenessCards,
  loadDevAwarenessCards,
} from './developer-cards.ts'

/** In developer mode, the cards made on this computer show as a service's would. */
export function useDeveloperCards(): void {
  const dispatch = useAppDispatch()
  const isDeveloper = useAppSelector(developerModeSelector)
  const isHome = isHomePath(useLocation().pathname)
  useEffect(() => {
    // They take the place of the service's campaigns: without any, those stay.
    const hasCards = listDevAwarenessCards().length > 0
    if (isDeveloper && hasCards) dispatch(loadDevAwarenessCards({ excludeAppStart: true }))
  }, [isDeveloper, dispatch])
  useEffect(() => {
    if (isDeveloper && isHome) dispatch(injectAppStartAwarenessCards())
  }, [isDeveloper, isHome, dispatch])
}

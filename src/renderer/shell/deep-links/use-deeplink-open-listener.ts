import { useEffect, useEffectEvent, useRef } from 'react'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { isLockedSelector } from '#renderer/shell/store/application.slice.ts'
import { setDeepLinkUrl } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  deepLinkUrlSelector,
  hasCompletedOnboardingSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useDeepLinkHandler } from './use-deep-link-handler.ts'

/** Opens the links that the system hands to the wallet; while it is locked, the last one waits. */
export function useDeeplinkOpenListener(): void {
  const dispatch = useAppDispatch()
  const isHardened = useFeature('zvwDeeplinkOpenHardening').enabled
  const isHeld = useAppSelector(isLockedSelector) && isHardened
  const isOnboarded = useAppSelector(hasCompletedOnboardingSelector)
  const storedLink = useAppSelector(deepLinkUrlSelector)
  const heldLink = useRef<string>(undefined)
  const { handler } = useDeepLinkHandler()
  const open = useEffectEvent(handler)

  const receive = useEffectEvent((link: string) => {
    if (isHeld) heldLink.current = link
    else handler(link, false)
  })
  useEffect(() => getWindowBridge().deeplink.onOpen(link => receive(link)), [])

  useEffect(() => {
    if (!storedLink || !isOnboarded || isHeld) return
    open(storedLink, true)
    dispatch(setDeepLinkUrl(null))
  }, [storedLink, isOnboarded, isHeld, dispatch])

  useEffect(() => {
    const link = heldLink.current
    if (isHeld || !link) return
    heldLink.current = undefined
    open(link, false)
  }, [isHeld])
}

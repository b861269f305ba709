import { useEffect, useMemo } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  restovaStateByIdSelector,
  setDisplayBanner,
  setRestovaState,
} from './restova-state.slice.ts'
import { isBannerDismissed, keepBannerDismissed, readSubscriptionState } from './restova-values.ts'

/** How far the user has come with a backup, and whether the wallet may still remind of it. */
export function useRestovaBannerState(restovaId: string) {
  const dispatch = useAppDispatch()
  const data = useAppSelector(useMemo(() => restovaStateByIdSelector(restovaId), [restovaId]))
  const subscriptionState = useAppSelector(state => readSubscriptionState(state, restovaId))

  useEffect(() => {
    if (subscriptionState) dispatch(setRestovaState({ restovaId, subscriptionState }))
  }, [dispatch, restovaId, subscriptionState])

  useEffect(() => {
    if (isBannerDismissed(restovaId)) {
      dispatch(setDisplayBanner({ restovaId, displayBanner: false }))
    }
  }, [dispatch, restovaId])

  function dismissBanner() {
    dispatch(setDisplayBanner({ restovaId, displayBanner: false }))
    keepBannerDismissed(restovaId).catch(error =>
      appLogger.warn('the dismissed banner will come back', error),
    )
  }

  return { data, dismissBanner }
}

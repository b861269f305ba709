import { useContext, useEffect, useEffectEvent, useRef } from 'react'
import { useIsModalOrDialogOpen } from '#design/host/host.ts'
import { DrawerContext } from '#renderer/shell/drawer/drawer.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import {
  isOnboardingReceiveFlowSelector,
  setIsOnboardingReceiveFlow,
} from '#renderer/shell/store/onboarding.slice.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

/** Leads through the first account to its address. `onDone` when the user comes back from there. */
export function useFirstAccount(onDone: () => void): () => void {
  const { dispatch, getState } = useAppStore()
  const isRunning = useAppSelector(isOnboardingReceiveFlowSelector)
  const wasRunning = useRef(false)
  const finish = useEffectEvent(onDone)
  useEffect(() => {
    if (wasRunning.current && !isRunning) finish()
    wasRunning.current = isRunning
  }, [isRunning])

  // Some add the account and want no address yet.
  const countAtStart = useRef(0)
  const count = useAppSelector(state => accountsSelector(state).length)
  const isDrawerOpen = useContext(DrawerContext).state.open
  const isBusy = useIsModalOrDialogOpen() || isDrawerOpen
  useEffect(() => {
    if (!isRunning || isBusy || count <= countAtStart.current) return
    dispatch(setIsOnboardingReceiveFlow({ isFlow: false, isSuccess: false }))
  }, [isRunning, isBusy, count, dispatch])

  // What was received counts for this onboarding alone, not for that of the next device.
  useEffect(
    () => () => void dispatch(setIsOnboardingReceiveFlow({ isFlow: false, isSuccess: false })),
    [dispatch],
  )

  return () => {
    countAtStart.current = accountsSelector(getState()).length
    dispatch(setIsOnboardingReceiveFlow({ isFlow: true, isSuccess: false }))
    dispatch(openModal('MODAL_RECEIVE', undefined))
  }
}

import { useEffect, useEffectEvent, useState } from 'react'
import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import {
  InvalidDigitsError,
  NoTrustchainInitialized,
  TrustchainAlreadyInitialized,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import {
  setWalletSyncQrCodePinCode,
  setWalletSyncQrCodeUrl,
} from '#renderer/shell/store/wallet-sync-actions.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import type { WalletSyncStep } from '../flows/wallet-sync-flows.ts'
import { useWalletSync } from '../service/use-wallet-sync.ts'

const pairingSteps: readonly WalletSyncStep[] = [
  'SynchronizeWithQRCode',
  'PinCode',
  'SynchronizeLoading',
]

/** Pairs with whoever scans the QR code, from its step until the user leaves the way that follows. */
export function usePairing() {
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const getWalletSync = useWalletSync()
  const { currentStep, goTo } = useWalletSyncFlows()
  const [error, setError] = useState<Error | null>(null)
  const [attempt, setAttempt] = useState(0)
  const isPairing = pairingSteps.includes(currentStep)
  const leadTo = (step: WalletSyncStep, nextStep: WalletSyncStep | null = null) =>
    goTo({ flow: 'Synchronize', step, nextStep })

  const pair = useEffectEvent(async (signal: AbortSignal) => {
    setError(null)
    try {
      await getWalletSync().pair({
        signal,
        onQRCode: url => dispatch(setWalletSyncQrCodeUrl(url)),
        onPin(pin) {
          dispatch(setWalletSyncQrCodePinCode(pin))
          leadTo('PinCode')
        },
        onPinAccepted: () => leadTo('SynchronizeLoading'),
      })
      if (!signal.aborted) leadTo('SynchronizeLoading', 'Synchronized')
    } catch (thrown) {
      if (signal.aborted) return
      const error = toError(thrown)
      log('wallet-sync', 'the pairing has ended', error)
      const end = findEnd(error, trustchainSelector(getState())?.rootId)
      leadTo(end ?? 'SynchronizeWithQRCode')
      if (!end) setError(error)
    }
  })
  const forget = useEffectEvent(() => {
    dispatch(setWalletSyncQrCodeUrl(null))
    dispatch(setWalletSyncQrCodePinCode(null))
  })

  // biome-ignore lint/correctness/useExhaustiveDependencies: each attempt has a code of its own
  useEffect(() => {
    if (!isPairing) return
    const controller = new AbortController()
    void pair(controller.signal)
    return () => {
      controller.abort()
      forget()
    }
  }, [isPairing, attempt])

  return { error, retry: () => setAttempt(attempt + 1) }
}

/** Nothing for what another try may mend. */
function findEnd(error: unknown, ownRootId: string | undefined): WalletSyncStep | undefined {
  if (isErrorNamed(error, InvalidDigitsError.name)) return 'PinCodeError'
  if (isErrorNamed(error, NoTrustchainInitialized.name)) return 'UnbackedError'
  if (isErrorNamed(error, TrustchainAlreadyInitialized.name)) {
    return error.message === ownRootId ? 'AlreadySecuredSameSeed' : 'AlreadySecuredOtherSeed'
  }
}

import { useRef, useState } from 'react'

/**
 * "inactive" is a wallet sync that is not set up yet, "unavailable" one that is switched off or does
 * not answer.
 */
export type WalletSyncStatus = 'ready' | 'inactive' | 'unavailable' | 'checking'

export type MutationDecision<Intent> =
  { status: 'allowed' | 'blocked'; intent: Intent } | { status: 'checking' }

/** Contacts change only while they are synced. What the user wanted waits for them to set it up. */
export function useContactsMutationGate<Intent>() {
  const [pendingIntent, setPendingIntent] = useState<Intent>()
  const latest = useRef<Intent>(undefined)
  function remember(intent: Intent | undefined): void {
    latest.current = intent
    setPendingIntent(() => intent)
  }

  return {
    pendingIntent,

    requestMutation(intent: Intent, status: WalletSyncStatus): MutationDecision<Intent> {
      if (status === 'ready') return { status: 'allowed', intent }
      remember(status === 'inactive' ? intent : undefined)
      return status === 'checking' ? { status } : { status: 'blocked', intent }
    },

    /** Gives it once. */
    consumePendingIntent(status: WalletSyncStatus): Intent | undefined {
      const intent = latest.current
      if (status !== 'ready' || intent === undefined) return undefined
      remember(undefined)
      return intent
    },

    dismissPendingIntent: () => remember(undefined),
  }
}

type Introduction = { isContactsEntryAvailable: boolean; isDismissed: boolean }

export function shouldRequestFeatureIntroduction(introduction: Introduction): boolean {
  return introduction.isContactsEntryAvailable && !introduction.isDismissed
}

type FeatureIntroduction = Pick<Introduction, 'isContactsEntryAvailable'> & {
  preference: { isDismissed: boolean; markDismissed(): void }
}

export function useFeatureIntroduction({ preference, ...entry }: FeatureIntroduction) {
  const { isDismissed, markDismissed } = preference
  return {
    isRequested: shouldRequestFeatureIntroduction({ ...entry, isDismissed }),
    dismiss: () => markDismissed(),
  }
}

export function isSyncInactiveOrUnavailable(status: WalletSyncStatus): boolean {
  return status === 'inactive' || status === 'unavailable'
}

/** One introduction at a time. */
export function shouldShowSyncIntroduction(introduction: {
  isFeatureIntroductionRequested: boolean
  isTalisoSyncIntroductionRequested: boolean
  talisoSyncStatus: WalletSyncStatus
}): boolean {
  return (
    !introduction.isFeatureIntroductionRequested &&
    introduction.isTalisoSyncIntroductionRequested &&
    isSyncInactiveOrUnavailable(introduction.talisoSyncStatus)
  )
}

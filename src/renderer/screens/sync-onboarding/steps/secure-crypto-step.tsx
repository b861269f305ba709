import { useEffect, useEffectEvent, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import { ONBOARDING_ANALYTICS_FLOW as flow } from '#renderer/screens/onboarding/container/onboarding-context.ts'
import { Illustration } from '#renderer/screens/onboarding/pieces/illustration.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import {
  isOnboardingReceiveFlowSelector,
  isOnboardingReceiveSuccessSelector,
  setIsOnboardingReceiveFlow,
} from '#renderer/shell/store/onboarding.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = { seedConfiguration: string | undefined; handleComplete(): void }

/** Invites whoever has a new recovery phrase to receive something on it. */
export function SecureCryptoStep({ seedConfiguration, handleComplete }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { openAssetFlow } = useOpenAssetFlow(
    { location: MarketEntryPoint.ADD_ACCOUNT },
    'receive',
    'MODAL_RECEIVE',
  )
  const accounts = useAppSelector(accountsSelector)
  const [accountsBefore] = useState(accounts)
  const isReceiving = useAppSelector(isOnboardingReceiveFlowSelector)
  const hasReceived = useAppSelector(isOnboardingReceiveSuccessSelector) && !isReceiving

  const finish = useEffectEvent(() => {
    dispatch(setIsOnboardingReceiveFlow({ isFlow: false, isSuccess: false }))
    handleComplete()
  })
  useEffect(() => {
    if (hasReceived) finish()
  }, [hasReceived])

  function receive() {
    void track('button_clicked', { button: 'Secure my crypto', flow, seedConfiguration })
    dispatch(setIsOnboardingReceiveFlow({ isFlow: true, isSuccess: false }))
    // Who added an account and closed before its address wants that one, not another.
    const added = accounts.find(({ id }) => accountsBefore.every(before => before.id !== id))
    if (added) dispatch(openModal('MODAL_RECEIVE', { account: added }))
    else openAssetFlow()
  }
  function skip() {
    void track('button_clicked', { button: 'Maybe later', flow, seedConfiguration })
    handleComplete()
  }
  return (
    <div className="flex flex-col items-center gap-16 text-center">
      <Illustration icon={ShieldCheck} tone="success" size={120} />
      <p className="body-2 text-balance text-muted">
        {t('syncOnboarding.manual.secureCrypto.description')}
      </p>
      <div className="flex w-full gap-12">
        <ActionButton isFull appearance="gray" onClick={skip}>
          {t('syncOnboarding.manual.secureCrypto.skipButton')}
        </ActionButton>
        <ActionButton isFull onClick={receive}>
          {t('syncOnboarding.manual.secureCrypto.depositButton')}
        </ActionButton>
      </div>
    </div>
  )
}

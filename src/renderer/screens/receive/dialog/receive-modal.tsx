import { useEffect, useEffectEvent, useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { appLogger } from '#core/log/app-logger.ts'
import { MarketEntryPoint } from '#renderer/screens/asset-picker/opening/market-entry-point.ts'
import { useOpenAssetFlow } from '#renderer/screens/asset-picker/opening/use-open-asset-flow.ts'
import {
  AnalyticsFlowLocation,
  setTrackingSource,
} from '#renderer/shell/analytics/flow-locations.ts'
import { useTrackReceiveDeviceErrors } from '#renderer/shell/analytics/use-track-device-errors.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { closeModal } from '#renderer/shell/store/modals.slice.ts'
import {
  isOnboardingReceiveFlowSelector,
  setIsOnboardingReceiveFlow,
} from '#renderer/shell/store/onboarding.slice.ts'
import { analyticsConsentSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { AccountChoice, type ReceivingAccount } from '../account/account-choice.tsx'
import { hasReceiveWarning } from '../account/family-receive-warning.tsx'
import type { ReceiveParams } from '../modals.ts'
import { ReceiveOptionsDrawer } from '../options/receive-options-drawer.tsx'
import { ReceiveFlowBody } from './receive-flow-body.tsx'
import type { AddressVerification, ReceiveStepId } from './receive-steps.ts'

export default function ReceiveModal(params: ReceiveParams) {
  const hasAccounts = useAppSelector(state => accountsSelector(state).length > 0)
  return hasAccounts ? <ReceiveDialog {...params} /> : <AddAccountFirst />
}

/** The new account brings the user back here. */
function AddAccountFirst() {
  const dispatch = useAppDispatch()
  const { openAssetFlow } = useOpenAssetFlow(
    { location: MarketEntryPoint.ADD_ACCOUNT },
    'receive',
    'MODAL_RECEIVE',
  )
  const leave = useEffectEvent(() => {
    openAssetFlow()
    dispatch(closeModal('MODAL_RECEIVE'))
  })
  useEffect(() => leave(), [])
  return null
}

const unverified: AddressVerification = { isAddressVerified: null, verifyAddressError: null }

function ReceiveDialog(params: ReceiveParams) {
  const [choice, choose] = useState<ReceivingAccount | undefined>(() =>
    params.account ? { ...params, account: params.account } : undefined,
  )
  const [stepId, setStepId] = useState(useFirstStep(params))
  const [verification, setVerification] = useState(unverified)
  const finish = useFinish()
  useReports(verification)

  function changeVerification(isAddressVerified: boolean | null, error: Error | null = null) {
    if (error && !isErrorNamed(error, 'UserRefusedAddress', 'UserRefusedOnDevice')) {
      appLogger.critical(error)
    }
    setVerification({ isAddressVerified, verifyAddressError: error })
  }

  if (stepId === 'receiveOptions')
    return (
      <ReceiveOptionsDrawer
        sourcePage={params.sourcePage}
        onClose={() => finish(false)}
        onGoToAccount={() => setStepId('account')}
      />
    )
  if (!choice)
    return (
      <AccountChoice
        sourcePage={params.sourcePage}
        onChoose={choose}
        onClose={() => finish(false)}
      />
    )
  const isAsked = params.receiveTokenMode || hasReceiveWarning(choice.account, choice.parentAccount)
  const shownStep = stepId === 'account' && !isAsked ? 'device' : stepId
  const close = () => finish(verification.isAddressVerified === true)
  return (
    <Modal
      name="MODAL_RECEIVE"
      centered
      onClose={close}
      preventBackdropClick={stepId === 'receive' && verification.isAddressVerified === null}
    >
      <ReceiveFlowBody
        {...verification}
        stepId={shownStep}
        params={{ ...params, ...choice }}
        onChangeStepId={next => {
          // Where there is nothing to ask about this account, the way back leads to another one.
          if (next === 'account' && !isAsked) choose(undefined)
          setStepId(next)
        }}
        onChangeAddressVerified={changeVerification}
        onClose={close}
      />
    </Modal>
  )
}

function useFirstStep({ account, shouldUseReceiveOptions = true }: ReceiveParams): ReceiveStepId {
  const banks = useFeature('noah')
  const openBank = useWayTo('/bank')
  const isOnboarding = useAppSelector(isOnboardingReceiveFlowSelector)
  const isOffered =
    !account || !!banks?.params?.activeCurrencyIds?.includes(getAccountCurrency(account).id)
  // Without the page of the bank there is no choice.
  const hasOptions =
    openBank !== undefined &&
    !!banks?.enabled &&
    shouldUseReceiveOptions &&
    isOffered &&
    !isOnboarding
  return hasOptions ? 'receiveOptions' : 'account'
}

function useFinish(): (isSuccess: boolean) => void {
  const { dispatch, getState } = useAppStore()
  return isSuccess => {
    if (isOnboardingReceiveFlowSelector(getState())) {
      dispatch(setIsOnboardingReceiveFlow({ isFlow: false, isSuccess }))
    }
    dispatch(closeModal('MODAL_RECEIVE'))
  }
}

const location = AnalyticsFlowLocation.receiveModal

function useReports({ verifyAddressError }: AddressVerification): void {
  const device = useAppSelector(getCurrentDevice)
  const isTrackingEnabled = useAppSelector(analyticsConsentSelector)
  useEffect(() => setTrackingSource(location), [])
  useTrackReceiveDeviceErrors({ location, device, verifyAddressError, isTrackingEnabled })
}

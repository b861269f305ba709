import { useRef, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import type { Account } from '#core/model/account.ts'
import { makeIntent } from '#device/intents/device-intent.ts'
import { buildDeviceInitializationInput } from '#device/intents/initialization-input.ts'
import type { DeviceIntentExecutorRequest } from '#renderer/screens/device-intents/executor/executor-request.ts'
import {
  confirmAddress,
  doubtAddresses,
  isAddressDoubtful,
} from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { type VerifyAddressJobState, verifyAddress } from './verify-address-job.ts'
import { isKeyOnly, VerifyAddressIntentView } from './verify-address-view.tsx'

export const VERIFICATION_PAGE = 'Request Address Verification'

const reported = { page: VERIFICATION_PAGE, flow: 'request' }
const anyDevice = { acceptedDeviceModelIds: [] }

export type AddressVerificationFlow = ReturnType<typeof useAddressVerificationFlow>

/** Has a device confirm the address of an account, after a word about what that is good for. */
export function useAddressVerificationFlow() {
  const { dispatch, getState } = useAppStore()
  // As it was chosen: a sync may bring another address meanwhile.
  const [account, setAccount] = useState<Account>()
  const [isIntroduced, setIntroduced] = useState(false)
  const [request, setRequest] = useState<DeviceIntentExecutorRequest>()
  const goBack = useRef(() => {})
  /** The address stands on the device, where the user may still refuse it. */
  const isUnanswered = useRef(false)
  const isDoubtful = useAppSelector(state => Boolean(account && isAddressDoubtful(state, account)))

  function end(): void {
    setIntroduced(false)
    setRequest(undefined)
    const mayGiveOut = account && !isUnanswered.current && !isAddressDoubtful(getState(), account)
    isUnanswered.current = false
    if (mayGiveOut) goBack.current()
  }

  function note({ type }: VerifyAddressJobState, account: Account): void {
    isUnanswered.current = type === 'verifying'
    if (type === 'cancelled' || type === 'mismatch') dispatch(doubtAddresses([account]))
    if (type !== 'verified') return
    dispatch(confirmAddress(account))
    void track('request_verification_complete', reported)
  }

  return {
    /** `onReturn` follows in the end, unless the address may not be given out, or nobody knows yet. */
    openIntro(account: Account, onReturn: () => void): void {
      setAccount(account)
      goBack.current = onReturn
      setIntroduced(true)
    },
    introduction: {
      isOpen: isIntroduced,
      isDoubtful,
      isKeyOnly: Boolean(account && isKeyOnly(account)),
      onClose: end,
      async onVerify(): Promise<void> {
        if (!account) return
        const button = { button: 'verify', buttonLocation: 'introduction' }
        void track('button_clicked', { ...button, ...reported })
        const deviceInitializationInput = await buildDeviceInitializationInput({
          appRequest: { account },
          // The check itself tells whose address it is.
          skipWrongDeviceCheck: true,
        })
        setIntroduced(false)
        setRequest({
          enabled: true,
          sourceFlow: 'request',
          deviceConnectionParams: anyDevice,
          deviceInitializationInput,
          intent: makeIntent(verifyAddressIntent, account),
          intentComponentExtraProps: { account },
          onIntentJobStateChanged: state => note(state as VerifyAddressJobState, account),
        })
      },
    },
    /** For `DeviceIntentExecutorDialog`, while the device is asked. */
    request: request && { ...request, onUserCancel: end },
  }
}

const verifyAddressIntent = {
  job: ({ input }: { input: Account }) => verifyAddress(input),
  component: VerifyAddressIntentView,
}

import { useRef, useState } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { useWhenGone } from '#renderer/shell/modals/use-when-gone.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { NAVIGATION_DIRECTION } from '../../dialog/picker-steps.ts'
import type { OnAccount } from '../../opening/use-open-asset-flow.ts'
import { useFundingActions } from '../result/funding-actions.ts'
import { getAccountForCurrency } from './account-for-currency.ts'
import type { AddAccountStep, AddAccountWarningReason } from './add-account-steps.ts'
import { useStepNavigation } from './use-step-navigation.ts'

export type AddAccountInput = {
  currency: CryptoOrTokenCurrency
  /** Whoever asked for the account. Without one, the user is offered to fund it. */
  onAccountSelected?: OnAccount | undefined
  /** The user has gone without an account for whoever asked. */
  onLeave?: (() => void) | undefined
}
export type AddAccountFlow = ReturnType<typeof useAddAccountFlow>

const stepOrder: AddAccountStep[] = [
  'CONNECT_YOUR_DEVICE',
  'SCAN_ACCOUNTS',
  'ACCOUNTS_WARNING',
  'ACCOUNTS_ADDED',
  'EDIT_ACCOUNT_NAME',
  'SELECT_ACCOUNT',
  'FUND_ACCOUNT',
]

type Result = { accountIds: string[]; warningReason?: AddAccountWarningReason | undefined }

export function useAddAccountFlow({ currency, onAccountSelected, onLeave }: AddAccountInput) {
  const { t } = useTranslation()
  const steps = useStepNavigation({
    stepOrder,
    initialStep: 'CONNECT_YOUR_DEVICE',
    forwardDirection: NAVIGATION_DIRECTION.FORWARD,
    backwardDirection: NAVIGATION_DIRECTION.BACKWARD,
  })
  const { currentStep, goToStep } = steps
  const [deviceId, setDeviceId] = useState('')
  const [{ accountIds, warningReason }, setResult] = useState<Result>({ accountIds: [] })
  /** The one that is renamed or funded. */
  const [chosenId, choose] = useState<string>()
  const fundingActions = useFundingActions(currency)
  const isAnswered = useRef(false)
  useWhenGone(() => {
    if (!isAnswered.current) onLeave?.()
  })

  // The sync may have changed them since the scan.
  const allAccounts = useAppSelector(accountsSelector)
  const accounts = allAccounts.filter(({ id }) => accountIds.includes(id))
  const backTarget = findBackTarget(currentStep, accounts.length, warningReason)

  function selectAccount({ id }: Account) {
    const account = allAccounts.find(account => account.id === id)
    if (!account) return
    if (onAccountSelected) {
      const selected = getAccountForCurrency(account, currency)
      isAnswered.current = true
      setDrawer()
      onAccountSelected(selected.account, selected.parent)
    } else if (fundingActions.length === 1) {
      fundingActions[0]?.run(account)
    } else {
      choose(id)
      goToStep('FUND_ACCOUNT')
    }
  }

  return {
    ...steps,
    currency,
    deviceId,
    accounts,
    chosen: accounts.find(({ id }) => id === chosenId),
    warningReason,
    fundingActions,
    selectAccount,
    selectExisting: onAccountSelected && selectAccount,
    goBack: backTarget && (() => goToStep(backTarget)),
    close: () => setDrawer(),
    connect: () => goToStep('CONNECT_YOUR_DEVICE'),
    scan(deviceId: string) {
      setDeviceId(deviceId)
      goToStep('SCAN_ACCOUNTS')
    },
    showResult(accounts: Account[], warningReason?: AddAccountWarningReason) {
      setResult({ accountIds: accounts.map(({ id }) => id), warningReason })
      goToStep(getResultStep(warningReason))
    },
    editName(account: Account) {
      choose(account.id)
      goToStep('EDIT_ACCOUNT_NAME')
    },
    proceed: {
      text: t(onAccountSelected ? 'common.continue' : 'modularAssetDrawer.addFunds'),
      onClick() {
        const [first, ...others] = accounts
        if (first && others.length === 0) selectAccount(first)
        else goToStep('SELECT_ACCOUNT')
      },
    },
  }
}

const getResultStep = (reason: AddAccountWarningReason | undefined): AddAccountStep =>
  reason ? 'ACCOUNTS_WARNING' : 'ACCOUNTS_ADDED'

function findBackTarget(
  step: AddAccountStep,
  accountCount: number,
  reason: AddAccountWarningReason | undefined,
): AddAccountStep | undefined {
  if (step === 'FUND_ACCOUNT' && accountCount > 1) return 'SELECT_ACCOUNT'
  const comesFromResult = ['EDIT_ACCOUNT_NAME', 'SELECT_ACCOUNT', 'FUND_ACCOUNT'].includes(step)
  return comesFromResult ? getResultStep(reason) : undefined
}

import { useState } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { accountsSelector } from '../../../shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '../../../shell/store/use-store.ts'
import { NAVIGATION_DIRECTION } from '../../asset-picker/dialog/picker-steps.ts'
import type { OnAccount } from '../../asset-picker/opening/use-open-asset-flow.ts'
import { setDrawer } from '../../history/drawer/drawer.ts'
import { useFundingActions } from '../result/funding-actions.ts'
import { getAccountForCurrency } from './account-for-currency.ts'
import type { AddAccountStep, AddAccountWarningReason } from './add-account-steps.ts'
import { useStepNavigation } from './use-step-navigation.ts'

export type AddAccountInput = {
  currency: CryptoOrTokenCurrency
  /** Whoever asked for the account. Without one, the user is offered to fund it. */
  onAccountSelected?: OnAccount | undefined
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

export function useAddAccountFlow({ currency, onAccountSelected }: AddAccountInput) {
  const { t } = useTranslation()
  const { currentStep, navigationDirection, goToStep } = useStepNavigation({
    stepOrder,
    initialStep: 'CONNECT_YOUR_DEVICE',
    forwardDirection: NAVIGATION_DIRECTION.FORWARD,
    backwardDirection: NAVIGATION_DIRECTION.BACKWARD,
  })
  const [deviceId, setDeviceId] = useState('')
  const [warningReason, setWarningReason] = useState<AddAccountWarningReason>()
  const [accountIds, setAccountIds] = useState<string[]>([])
  /** The one that is renamed or funded. */
  const [chosenId, choose] = useState<string>()
  const fundingActions = useFundingActions(currency)

  // The sync may have changed them since the scan.
  const accounts = useAppSelector(accountsSelector).filter(({ id }) => accountIds.includes(id))
  const chosen = accounts.find(({ id }) => id === chosenId)
  const resultStep = warningReason ? 'ACCOUNTS_WARNING' : 'ACCOUNTS_ADDED'

  function showResult(accounts: Account[], reason?: AddAccountWarningReason) {
    setAccountIds(accounts.map(({ id }) => id))
    setWarningReason(reason)
    goToStep(reason ? 'ACCOUNTS_WARNING' : 'ACCOUNTS_ADDED')
  }

  function selectAccount(account: Account) {
    if (onAccountSelected) {
      const selected = getAccountForCurrency(account, currency)
      setDrawer()
      onAccountSelected(selected.account, selected.parent)
    } else if (fundingActions.length === 1) {
      fundingActions[0]?.run(account)
    } else {
      choose(account.id)
      goToStep('FUND_ACCOUNT')
    }
  }

  function proceed() {
    const [only, ...others] = accounts
    if (only && others.length === 0) selectAccount(only)
    else goToStep('SELECT_ACCOUNT')
  }

  const backTargets: Partial<Record<AddAccountStep, AddAccountStep>> = {
    EDIT_ACCOUNT_NAME: resultStep,
    SELECT_ACCOUNT: resultStep,
    FUND_ACCOUNT: accounts.length > 1 ? 'SELECT_ACCOUNT' : resultStep,
  }
  const backTarget = backTargets[currentStep]

  return {
    currency,
    currentStep,
    navigationDirection,
    deviceId,
    accounts,
    chosen,
    warningReason,
    fundingActions,
    goBack: backTarget && (() => goToStep(backTarget)),
    onConnect(deviceId: string) {
      setDeviceId(deviceId)
      goToStep('SCAN_ACCOUNTS')
    },
    reconnect: () => goToStep('CONNECT_YOUR_DEVICE'),
    showResult,
    editName(account: Account) {
      choose(account.id)
      goToStep('EDIT_ACCOUNT_NAME')
    },
    selectAccount,
    proceed: {
      text: t(onAccountSelected ? 'common.continue' : 'modularAssetDrawer.addFunds'),
      onClick: proceed,
    },
    close: () => setDrawer(),
  }
}

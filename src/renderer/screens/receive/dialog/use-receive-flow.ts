import { useState } from 'react'
import { flattenAccounts, getMainAccount, getParentAccount } from '#core/accounts/account-parts.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { familySendReceiveSupport } from '#core/coin-modules/send-features.ts'
import type { Account } from '#core/model/account.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { ReceiveFlowBodyProps } from './receive-flow-body.tsx'
import type { ReceiveFlow } from './receive-steps.ts'

export const canReceive = (account: Account) =>
  familySendReceiveSupport(getFamilyOfAccount(account)).receive

export function useReceiveFlow(props: ReceiveFlowBodyProps): ReceiveFlow {
  const { params, isAddressVerified, verifyAddressError, onChangeAddressVerified, onClose } = props
  const { receiveTokenMode = false, startWithWarning = false, eventType } = params
  const accounts = useAppSelector(accountsSelector)
  const [chosen, choose] = useState(params.account)
  const [chosenToken, chooseToken] = useState(params.token)
  const [isDeviceSkipped, skipDevice] = useState(false)

  // As a sync may have left it since it was chosen.
  const account = flattenAccounts(accounts).find(({ id }) => id === chosen?.id) ?? chosen
  const parentAccount =
    (account && getParentAccount(account, accounts)) ?? params.parentAccount ?? undefined
  const token = account?.type === 'TokenAccount' ? account.token : chosenToken
  return {
    account,
    parentAccount,
    token,
    receiveTokenMode,
    startWithWarning,
    device: useAppSelector(getCurrentDevice),
    isDeviceSkipped,
    isAddressVerified,
    verifyAddressError,
    eventType,
    currencyName: token?.name ?? (account && getMainAccount(account, parentAccount).currency.name),
    onChangeAccount(next) {
      choose(next)
      chooseToken(undefined)
    },
    onChangeToken: next => chooseToken(next ?? undefined),
    onChangeAddressVerified,
    onSkipDevice: () => skipDevice(true),
    onResetSkip: () => skipDevice(false),
    closeModal: onClose,
  }
}

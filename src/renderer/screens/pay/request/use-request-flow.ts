import { useState } from 'react'
import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import {
  type ChosenAccount,
  useOpenAssetAndAccount,
} from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { isAddressRefused } from '../verify/refused-addresses.slice.ts'
import { markReceiveVerifyHintSeen } from './verify-hint.slice.ts'

type Options = {
  /** Among what the user chooses. */
  offer: { categories: string[] } | { currencies: string[] }
  openIntro(account: Account, onReturn: () => void): void
}

export type RequestCard = NonNullable<ReturnType<typeof useRequestFlow>['card']>

/** Lets the user choose what to be paid in, and shows a card with everything that the payer needs. */
export function useRequestFlow({ offer, openIntro }: Options) {
  const { dispatch, getState } = useAppStore()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const [chosen, setChosen] = useState<ChosenAccount>()
  const [isOpen, setOpen] = useState(false)

  function show(account: Account): void {
    if (isAddressRefused(getState(), account)) openIntro(account, () => setOpen(true))
    else setOpen(true)
  }

  return {
    open: () =>
      openAssetAndAccount({
        ...offer,
        areCurrenciesFiltered: 'currencies' in offer,
        flow: 'request',
        source: 'pay',
        onSuccess(account, parentAccount) {
          setChosen({ account, parentAccount })
          show(getMainAccount(account, parentAccount))
        },
      }),
    card: chosen && {
      ...describe(chosen),
      isOpen,
      onClose: () => setOpen(false),
      onVerify() {
        dispatch(markReceiveVerifyHintSeen())
        setOpen(false)
        openIntro(getMainAccount(chosen.account, chosen.parentAccount), () => setOpen(true))
      },
    },
  }
}

function describe({ account, parentAccount }: ChosenAccount) {
  const main = getMainAccount(account, parentAccount)
  return {
    account,
    parentAccount,
    address: main.freshAddress,
    network: main.currency,
    asset: getAccountCurrency(account),
  }
}

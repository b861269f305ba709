import { useState } from 'react'
import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { AssetCategory } from '#core/market/assets-data.ts'
import type { Account } from '#core/model/account.ts'
import {
  type ChosenAccount,
  useOpenAssetAndAccount,
} from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'
import { isAddressDoubtful } from '#renderer/shell/store/accounts/doubtful-addresses.slice.ts'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { markReceiveVerifyHintSeen } from './verify-hint.slice.ts'

type Options = {
  openIntro(account: Account, onReturn: () => void): void
}

/** The asset may be a token that the account does not hold yet. */
type Choice = ChosenAccount & { asset: CryptoOrTokenCurrency }

export type RequestCard = NonNullable<ReturnType<typeof useRequestFlow>['card']>

/** Lets the user choose what to be paid in, and shows a card with everything that the payer needs. */
export function useRequestFlow({ openIntro }: Options) {
  const { dispatch, getState } = useAppStore()
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const [chosen, setChosen] = useState<Choice>()
  const [isOpen, setOpen] = useState(false)

  function show(account: Account): void {
    if (isAddressDoubtful(getState(), account)) openIntro(account, () => setOpen(true))
    else setOpen(true)
  }

  return {
    open: () =>
      openAssetAndAccount({
        categories: [AssetCategory.Stablecoins],
        flow: 'request',
        source: 'pay',
        onSuccess(account, parentAccount, asset = getAccountCurrency(account)) {
          setChosen({ account, parentAccount, asset })
          // What comes in a hidden token would look lost.
          dispatch(showToken(asset.id))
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

function describe(choice: Choice) {
  const main = getMainAccount(choice.account, choice.parentAccount)
  return { ...choice, address: main.freshAddress, network: main.currency }
}

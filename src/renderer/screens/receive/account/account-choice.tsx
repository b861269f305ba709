import { useEffect, useEffectEvent } from 'react'
import { isTokenCurrency, type TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useOpenAssetAndAccount } from '#renderer/screens/asset-picker/opening/use-open-asset-and-account.ts'

export type ReceivingAccount = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  /** What the user expects, where the account does not hold it yet. */
  token?: TokenCurrency | undefined
}

type Props = {
  sourcePage: string | undefined
  onChoose(choice: ReceivingAccount): void
  onClose(): void
}

/** Asks for the asset first, as for a payment that goes out. */
export function AccountChoice({ sourcePage, onChoose, onClose }: Props) {
  const { openAssetAndAccount } = useOpenAssetAndAccount()
  const open = useEffectEvent(() =>
    openAssetAndAccount({
      drawerConfiguration: { assets: { rightElement: 'balance' }, networks: {} },
      flow: 'receive',
      source: sourcePage,
      onCancel: onClose,
      onSuccess(account, parentAccount, asset) {
        const isNew = asset && isTokenCurrency(asset) && account.type === 'Account'
        onChoose({ account, parentAccount, token: isNew ? asset : undefined })
      },
    }),
  )
  useEffect(() => open(), [])
  return null
}

import { getAccountAddress } from '#core/accounts/account-address.ts'
import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { useFormattedCounterValue } from '#renderer/screens/history/rows/amount-cells.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'

export type AddressRowProps = {
  account: AccountLike
  lookupParentAccount(id: string): Account | undefined
  onClick(account: AccountLike, parentAccount?: Account): void
}

const shownEnds = { prefixLength: 5, suffixLength: 5 }

/** One of the accounts that hold the asset. */
export function AssetAddressRow({ account, lookupParentAccount, onClick }: AddressRowProps) {
  const parent = hasTokenAccountType(account) ? lookupParentAccount(account.parentId) : undefined
  const name = useAccountName(parent ?? account)
  const write = useAmountWriter({ disableRounding: true })
  const currency = getAccountCurrency(account)
  const value = useFormattedCounterValue(currency, account.balance)
  const network =
    parent?.currency ??
    (currency.type === 'TokenCurrency'
      ? getCryptoCurrencyById(currency.parentCurrencyId)
      : currency)
  const address = getAccountAddress(account, lookupParentAccount)
  return (
    <ListItem className="bg-surface px-12" onClick={() => onClick(account, parent)}>
      <ListItemContent>
        <ListItemTitle>{name}</ListItemTitle>
        <ListItemDescription className="flex items-center gap-4">
          <CryptoIcon shape="square" size={16} talisoId={network.id} ticker={network.ticker} />
          {truncateMiddle(address, shownEnds)}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent>
          <ListItemTitle>{value}</ListItemTitle>
          <ListItemDescription>{write(currency.units[0], account.balance)}</ListItemDescription>
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}

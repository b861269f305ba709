import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'

export type ShownAccount = {
  id: string
  name: string
  address: string
  ticker: string
  cryptoId: string
  parentId?: string
  /** Written as the user's settings want them. */
  balance: string
  /** Nothing without a price. */
  fiatValue: string | undefined
}

export function ModularAccountRow({
  account,
  onClick,
}: {
  account: ShownAccount
  onClick(): void
}) {
  const { t } = useTranslation()
  const { name, address, ticker, cryptoId, parentId, balance, fiatValue } = account
  return (
    <ListItem data-testid={namedTestId('account-row', name)} onClick={onClick}>
      <ListItemContent>
        <ListItemTitle>{name}</ListItemTitle>
        <ListItemDescription className="flex items-center gap-8">
          {truncateMiddle(address)}
          {ticker && <CryptoIcon talisoId={parentId ?? cryptoId} ticker={ticker} size={16} />}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent>
          <ListItemTitle>{fiatValue ?? balance}</ListItemTitle>
          <ListItemDescription>
            {fiatValue === undefined ? t('market.noPrice') : balance}
          </ListItemDescription>
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}

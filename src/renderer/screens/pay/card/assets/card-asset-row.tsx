import type { ComponentPropsWithRef } from 'react'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { useCardFormatters } from '#renderer/screens/card-pieces/use-card-formatters.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { ValuedCardWallet } from './use-card-wallets.ts'

type Props = Omit<ComponentPropsWithRef<typeof ListItem>, 'children'> & { wallet: ValuedCardWallet }

export function CardAssetRow({ wallet, ...attributes }: Props) {
  const { id, talisoId = '', currency, countervalue } = wallet
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const write = useAmountWriter()
  const amount = useCardBalanceText(wallet)
  const ticker = currency.toUpperCase()
  return (
    <ListItem data-testid={`card-asset-${id}`} {...attributes}>
      <ListItemLeading>
        <CryptoIcon talisoId={talisoId} ticker={ticker} size={48} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{nameOfWallet(wallet)}</ListItemTitle>
        <ListItemDescription>{ticker}</ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent>
          <ListItemTitle data-testid={`card-asset-countervalue-${id}`}>
            {countervalue ? write(unit, countervalue) : '\u00a0'}
          </ListItemTitle>
          <ListItemDescription>{amount}</ListItemDescription>
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}

export const nameOfWallet = ({ talisoCurrency, currency }: ValuedCardWallet): string =>
  talisoCurrency?.name ?? currency.toUpperCase()

/** A dash while the issuer does not tell. */
export function useCardBalanceText({ balance, currency }: ValuedCardWallet): string {
  const { amount } = useCardFormatters()
  return balance ? amount(balance.toFixed(), currency, 'crypto') : '-'
}

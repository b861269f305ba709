import { type ReactNode, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Coins } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  ALL_STABLECOINS,
  type StablecoinHolding,
  sumUpHoldings,
} from '#packages/pay/flow-pay-balance/stablecoin-holdings.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  isOpen: boolean
  /** None for all of them. */
  chosen: StablecoinHolding | undefined
  holdings: readonly StablecoinHolding[]
  onClose(): void
  onConfirm(filter: string): void
}

export function BalanceFilterDialog({ isOpen, ...props }: Props) {
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || props.onClose()}>
      <DialogContent className="max-h-[90dvh]">
        <Choice {...props} />
      </DialogContent>
    </Dialog>
  )
}

/** It counts once it is confirmed. */
function Choice({ chosen, holdings, onClose, onConfirm }: Omit<Props, 'isOpen'>) {
  const { t } = useTranslation()
  const [filter, setFilter] = useState(chosen?.id ?? ALL_STABLECOINS)
  const write = useAmountWriter()

  function confirm(): void {
    const asset = holdings.find(({ id }) => id === filter)?.ticker ?? filter
    void track('button_clicked', { button: 'confirm balance filter', asset, page: 'Pay' })
    onConfirm(filter)
    onClose()
  }
  const choose = (id: string) => ({ selected: id === filter, onClick: () => setFilter(id) })
  return (
    <>
      <DialogHeader
        density="expanded"
        title={t('payTab.balance.filter.dialogTitle')}
        description={t('payTab.balance.filter.dialogDescription')}
        onClose={onClose}
      />
      <DialogBody className="gap-16 px-16">
        <div data-testid="pay-card-balance-filter-picker" className="flex flex-col gap-4">
          <Option
            {...choose(ALL_STABLECOINS)}
            icon={<Spot icon={Coins} size={40} />}
            title={t('payTab.balance.filter.allStablecoins')}
            value={<Value {...sumUpHoldings(holdings, ALL_STABLECOINS)} />}
          />
          {holdings.map(holding => {
            const { id, name, ticker, currencies, amount, unit } = holding
            return (
              <Option
                key={id}
                {...choose(id)}
                icon={<CryptoIcon talisoId={currencies[0]?.id ?? ''} ticker={ticker} size={40} />}
                title={name}
                description={ticker}
                value={<Value {...sumUpHoldings([holding], id)} />}
                amount={write(unit, amount)}
              />
            )
          })}
        </div>
        <Banner title={t('payTab.balance.filter.dialogBanner')} />
      </DialogBody>
      <DialogFooter>
        <ActionButton
          size="lg"
          isFull
          data-testid="pay-card-balance-filter-confirm"
          onClick={confirm}
        >
          {t('payTab.balance.filter.confirm')}
        </ActionButton>
      </DialogFooter>
    </>
  )
}

function Value({ value, isPriced }: Pick<ReturnType<typeof sumUpHoldings>, 'value' | 'isPriced'>) {
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const write = useAmountWriter()
  return isPriced ? write(unit, value) : '-'
}

type OptionProps = {
  selected: boolean
  icon: ReactNode
  title: string
  description?: string
  value: ReactNode
  amount?: string
  onClick(): void
}

const Option = ({ selected, icon, title, description, value, amount, onClick }: OptionProps) => (
  <ListItem selected={selected} onClick={onClick}>
    <ListItemLeading>{icon}</ListItemLeading>
    <ListItemContent>
      <ListItemTitle>{title}</ListItemTitle>
      {description && <ListItemDescription>{description}</ListItemDescription>}
    </ListItemContent>
    <ListItemTrailing>
      <ListItemContent>
        <ListItemTitle>{value}</ListItemTitle>
        {amount && <ListItemDescription>{amount}</ListItemDescription>}
      </ListItemContent>
    </ListItemTrailing>
  </ListItem>
)

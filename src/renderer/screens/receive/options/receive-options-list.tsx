import type { ComponentProps } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Bank, Coins } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export type ReceiveOptionsListProps = { onGoToCrypto(): void; onGoToBank(): void }

export function ReceiveOptionsList({ onGoToCrypto, onGoToBank }: ReceiveOptionsListProps) {
  const { t } = useTranslation()
  return (
    <div data-testid="receive-step-options">
      <Option
        data-testid="receive-step-options-crypto"
        icon={Coins}
        title={t('newReceive.steps.options.fromCrypto.title')}
        onClick={onGoToCrypto}
      />
      <Option
        data-testid="receive-step-options-bank"
        icon={Bank}
        title={t('newReceive.steps.options.fromBank.title')}
        description={t('newReceive.steps.options.fromBank.description')}
        onClick={onGoToBank}
      />
    </div>
  )
}

type OptionProps = {
  icon: ComponentProps<typeof Spot>['icon']
  title: string
  description?: string
  'data-testid': string
  onClick(): void
}

const Option = ({ icon, title, description, onClick, ...attributes }: OptionProps) => (
  <ListItem {...attributes} onClick={() => onClick()}>
    <ListItemLeading>
      <Spot icon={icon} />
    </ListItemLeading>
    <ListItemContent>
      <ListItemTitle>{title}</ListItemTitle>
      {description && <ListItemDescription>{description}</ListItemDescription>}
    </ListItemContent>
  </ListItem>
)

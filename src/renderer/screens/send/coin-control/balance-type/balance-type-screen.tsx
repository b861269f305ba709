import { useTranslation } from '#core/display/use-translation.ts'
import { Globe, Lock } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'

export type BalanceTypeOptionView = {
  id: string
  /** Its texts are under `newSendFlow.<translationKey>.` */
  translationKey: string
  /** "-" while it is not known. */
  formattedBalance: string
  /** Empty without a rate. */
  formattedCounterValue: string
  isZero: boolean
  /** It takes a sync to know the balance. */
  requiresSync: boolean
  /** A date, where the balance may be an old one. */
  updatedAt?: string | undefined
  hasPendingBalance: boolean
  icon: string | undefined
  hideSubtitle: boolean
}

export type BalanceTypeScreenProps = {
  options: readonly BalanceTypeOptionView[]
  selectedId: string
  onSelect(optionId: string): void
}

/** Which of the account's balances is spent. */
export function BalanceTypeScreen({ options, selectedId, onSelect }: BalanceTypeScreenProps) {
  const { t } = useTranslation()
  return (
    <DialogBody data-testid="send-balance-type-step" className="gap-8 pt-4">
      {options.map(option => (
        <BalanceTypeOption
          key={option.id}
          option={option}
          isSelected={option.id === selectedId}
          onSelect={() => onSelect(option.id)}
        />
      ))}
      {options
        .filter(({ hasPendingBalance }) => hasPendingBalance)
        .map(({ id, translationKey }) => (
          <Banner
            key={id}
            appearance="warning"
            title={t(`newSendFlow.${translationKey}.pendingNoticeTitle`)}
            description={t(`newSendFlow.${translationKey}.pendingNotice`)}
          />
        ))}
    </DialogBody>
  )
}

type OptionProps = { option: BalanceTypeOptionView; isSelected: boolean; onSelect(): void }

export function BalanceTypeOption({ option, isSelected, onSelect }: OptionProps) {
  const { t } = useTranslation()
  const { id, translationKey, formattedBalance, formattedCounterValue } = option
  return (
    <ListItem selected={isSelected} data-testid={`send-balance-type-${id}`} onClick={onSelect}>
      <ListItemLeading>
        <Spot icon={option.icon === 'lock' ? Lock : Globe} size={40} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{t(`newSendFlow.${translationKey}.title`)}</ListItemTitle>
        {!option.hideSubtitle && (
          <ListItemDescription className="whitespace-normal">
            {t(`newSendFlow.${translationKey}.subtitle`)}
          </ListItemDescription>
        )}
        {option.isZero && (
          <ListItemDescription className="text-warning">
            {t('newSendFlow.balanceType.zeroBalance.warning')}
          </ListItemDescription>
        )}
        {option.updatedAt && (
          <ListItemDescription>
            {t('newSendFlow.balanceType.updatedAt', { date: option.updatedAt })}
          </ListItemDescription>
        )}
        {option.requiresSync && (
          <ListItemDescription>
            {t('newSendFlow.balanceType.requiresSync.notice')}
          </ListItemDescription>
        )}
      </ListItemContent>
      <ListItemTrailing>
        <ListItemContent>
          {formattedCounterValue && <ListItemTitle>{formattedCounterValue}</ListItemTitle>}
          <ListItemDescription>{formattedBalance}</ListItemDescription>
        </ListItemContent>
      </ListItemTrailing>
    </ListItem>
  )
}

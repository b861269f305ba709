import { type ReactNode, useId } from 'react'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { Switch } from '#design/norva/controls/switch.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'

type Props = {
  currency: CryptoCurrency
  /** Ways in which a new account can get its addresses. */
  newAccountSchemes: string[]
  creatableAccounts: Account[]
  showAllCreatedAccounts: boolean
  toggleShowAllCreatedAccounts(): void
  renderAccount(account: Account): ReactNode
  /** Why no account can be made. */
  emptyText?: ReactNode
}

export function CreateNewAccountSection(props: Props) {
  const { newAccountSchemes, creatableAccounts, renderAccount, emptyText } = props
  const { t } = useTranslation()
  return (
    <section className="flex flex-col gap-8">
      <div className="flex min-h-40 items-center justify-between gap-12 px-8">
        <h3 className="body-2-semi-bold text-muted">
          {t('modularAssetDrawer.addAccounts.newAccount')}
        </h3>
        {newAccountSchemes.length > 1 && <AllTypesSwitch {...props} />}
      </div>
      <div>{creatableAccounts.map(renderAccount)}</div>
      {creatableAccounts.length === 0 && emptyText && (
        <p className="px-8 body-3 text-balance text-muted">{emptyText}</p>
      )}
    </section>
  )
}

function AllTypesSwitch(props: Props) {
  const { t } = useTranslation()
  const labelId = useId()
  return (
    <div className="flex items-center gap-8">
      <span id={labelId} className="body-3 text-muted">
        {t('addAccounts.createNewAccount.showAllAddressTypes')}
      </span>
      <KitTooltip>
        <KitTooltipTrigger>
          <InteractiveIcon
            iconType="stroked"
            icon={Information}
            size={16}
            aria-label={t('common.learnMore')}
          />
        </KitTooltipTrigger>
        <KitTooltipContent>
          {t('addAccounts.createNewAccount.showAllAddressTypesTooltip', {
            family: props.currency.name,
          })}
        </KitTooltipContent>
      </KitTooltip>
      <Switch
        size="sm"
        aria-labelledby={labelId}
        selected={props.showAllCreatedAccounts}
        onChange={() => props.toggleShowAllCreatedAccounts()}
      />
    </div>
  )
}

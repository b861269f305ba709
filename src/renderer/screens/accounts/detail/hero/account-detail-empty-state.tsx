import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Wallet } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

/** By the ways in which money can get here. */
const descriptions: Partial<Record<string, string>> = {
  receive: 'accountDetailHero.emptyState.description.receive',
  'receive,buy': 'accountDetailHero.emptyState.description.receiveOrBuy',
}
const order = ['receive', 'buy']

type Props = { fundingActions: readonly string[]; children?: ReactNode }

export function AccountDetailEmptyState({ fundingActions, children }: Props) {
  const { t } = useTranslation()
  const description = descriptions[order.filter(id => fundingActions.includes(id)).join()]
  return (
    <div className="flex flex-col items-center gap-24 py-24 text-center">
      <Spot icon={Wallet} size={72} appearance="muted" />
      <div className="flex flex-col gap-8">
        <h2 className="heading-4-semi-bold text-base">{t('accountDetailHero.emptyState.title')}</h2>
        {description && <p className="body-2 text-muted">{t(description)}</p>}
      </div>
      {children}
    </div>
  )
}

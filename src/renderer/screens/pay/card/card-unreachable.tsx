import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { hasNoCard, useCardStatus } from '#renderer/screens/card-pieces/session/use-card-status.ts'
import type { CardWalletsModel } from './assets/use-card-wallets.ts'

/** Says so while the issuer does not tell how the card is: what is shown of it may be out of date. */
export function CardUnreachable({ funds }: { funds: CardWalletsModel }) {
  const { t } = useTranslation()
  const card = useCardStatus()
  const isReached = !card.isError && !funds.isOutdated
  if (isReached || hasNoCard(card)) return null
  return (
    <div className="flex flex-col items-start gap-12">
      <p className="body-2 text-muted">{t('payTab.card.unreachable')}</p>
      <ActionButton
        size="sm"
        appearance="gray"
        icon={Refresh}
        onClick={() => {
          funds.refetch()
          void card.refetch()
        }}
      >
        {t('common.tryAgain')}
      </ActionButton>
    </div>
  )
}

import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { isTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useAccountUnit } from '#design/host/host.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { CheckmarkCircle, Clock, DeleteCircle } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Tag, type TagProps } from '#design/norva/media/tag.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { getOperationTypeTranslationKeys } from '../operation-type-keys.ts'
import type { FoundOperation, OperationFacts } from './operation-facts.ts'
import { useOperationAmount } from './use-operation-amount.ts'

const statuses: Record<OperationFacts['status'], Omit<TagProps, 'label'> & { text: string }> = {
  confirmed: { text: 'confirmed', appearance: 'success', icon: CheckmarkCircle },
  waiting: { text: 'notConfirmed', appearance: 'warning', icon: Clock },
  failed: { text: 'failed', appearance: 'error', icon: DeleteCircle },
}

/** What happened, how much it was, and whether it is settled. */
export function OperationHeadline(props: FoundOperation & OperationFacts) {
  const { operation, account, mainAccount, status, costsOnlyFee } = props
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const amount = useOperationAmount(operation, account)
  const currency = getAccountCurrency(account)
  const { text, ...tag } = statuses[status]
  const isGain = status !== 'failed' && amount.isGreaterThan(0)
  return (
    <header className="flex flex-col items-center gap-16 text-center">
      <CryptoIcon
        size={56}
        talisoId={currency.id}
        ticker={currency.ticker}
        network={isTokenCurrency(currency) ? currency.parentCurrencyId : undefined}
      />
      <div className="flex flex-col gap-4">
        <h2 className="body-1 text-muted">
          {t(getOperationTypeTranslationKeys(operation.type, mainAccount.currency.family))}
        </h2>
        {!costsOnlyFee && (
          <p
            className={cn(
              'heading-2-semi-bold wrap-anywhere',
              isGain ? 'text-success' : 'text-base',
            )}
          >
            <CurrencyUnitValue showCode alwaysShowSign disableRounding unit={unit} value={amount} />
          </p>
        )}
      </div>
      <Tag label={t(`operationDetails.${text}`)} {...tag} />
      <Explanation {...props} />
    </header>
  )
}

function Explanation({ operation, status, confirmations }: FoundOperation & OperationFacts) {
  const { t } = useTranslation()
  if (status === 'confirmed') return null
  const isInBlock = status === 'waiting' && confirmations.count > 0
  const text = operation.missingSince ? 'missing' : status
  return (
    <p className="body-2 text-balance text-muted">
      {isInBlock
        ? t('operationDetails.explanation.confirming', confirmations)
        : t(`operationDetails.explanation.${text}`)}
    </p>
  )
}

import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useAccountUnit } from '#design/host/host.ts'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { getOperationTypeTranslationKeys } from '../operation-type-keys.ts'
import { OpDetailsTitle } from './op-details-styles.tsx'
import type { FoundOperation, OperationIds } from './operation-facts.ts'
import { useOperationAmount } from './use-operation-amount.ts'

type Props = { related: FoundOperation[]; onOpen(ids: OperationIds): void }

/** A swap or a token transfer moves more than one thing at once. */
export function RelatedOperations({ related, onOpen }: Props) {
  const { t } = useTranslation()
  if (related.length === 0) return null
  return (
    <section>
      <OpDetailsTitle as="h3">{t('operationDetails.related')}</OpDetailsTitle>
      {related.map(found => (
        <RelatedOperation
          key={found.operation.id}
          {...found}
          onClick={() => onOpen({ operationId: found.operation.id, accountId: found.account.id })}
        />
      ))}
    </section>
  )
}

function RelatedOperation({
  operation,
  account,
  mainAccount,
  onClick,
}: FoundOperation & { onClick(): void }) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const amount = useOperationAmount(operation, account)
  return (
    <ListItem className="-mx-8 w-auto" onClick={onClick}>
      <ListItemContent>
        <ListItemTitle>
          {t(getOperationTypeTranslationKeys(operation.type, mainAccount.currency.family))}
        </ListItemTitle>
        <ListItemDescription>{getAccountCurrency(account).name}</ListItemDescription>
      </ListItemContent>
      <ListItemTrailing className="body-2">
        <CurrencyUnitValue showCode alwaysShowSign unit={unit} value={amount} />
        <ChevronRight size={20} />
      </ListItemTrailing>
    </ListItem>
  )
}

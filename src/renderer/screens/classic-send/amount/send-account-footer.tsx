import {
  getAccountCurrency,
  getFeesCurrency,
  getMainAccount,
} from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { CounterValue } from '#design/components/currency/counter-value.tsx'
import { CurrencyCircleIcon } from '#design/components/currency/currency-circle-icon.tsx'
import { FormattedAmount } from '#design/components/form/formatted-amount.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
import { getFamilyPieces } from '../family/send-family-fields.tsx'

export type SendAccountFooterProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  status: TransactionStatus
}

/** What the network will take for the transaction. */
export function SendAccountFooter({ account, parentAccount, status }: SendAccountFooterProps) {
  const { t } = useTranslation()
  const FamilyFooter = getFamilyPieces({ account, parentAccount })?.AccountFooter
  if (FamilyFooter)
    return <FamilyFooter account={account} parentAccount={parentAccount ?? null} status={status} />

  const feesCurrency = getFeesCurrency(getMainAccount(account, parentAccount))
  const [unit] = feesCurrency.units
  const { estimatedFees } = status
  return (
    <Box horizontal alignItems="center" gap={12}>
      <CurrencyCircleIcon currency={getAccountCurrency(account)} size={40} />
      <div>
        <Text as="div" fontSize={3} color="neutral.c70">
          {t('send.footer.estimatedFees')}
        </Text>
        {unit && (
          <Box horizontal alignItems="baseline" gap={8}>
            <FormattedAmount
              val={estimatedFees}
              unit={unit}
              showCode
              alwaysShowValue
              ff="Inter|SemiBold"
              fontSize={3}
              color="neutral.c100"
            />
            <CounterValue
              currency={feesCurrency}
              value={estimatedFees}
              alwaysShowSign={false}
              alwaysShowValue
              fontSize={3}
              color="neutral.c70"
            />
          </Box>
        )}
      </div>
    </Box>
  )
}

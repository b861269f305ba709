import type { ReactNode } from 'react'
import {
  getAccountCurrency,
  getMainAccount,
  getPayingCurrency,
} from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CurrencyCircleIcon } from '#design/wallet/currency/currency-circle-icon.tsx'
import { FeeProblem } from '#renderer/screens/flow-frame/fees/fee-problem.tsx'
import { getFamilyPieces } from '../family/send-family-fields.tsx'

export type SendAccountFooterProps = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  status: TransactionStatus
  /** The status may still lack the fees. */
  bridgePending?: boolean | undefined
}

/** What the network will take for the transaction. */
export function SendAccountFooter(props: SendAccountFooterProps) {
  const { account, parentAccount = null, status, bridgePending } = props
  const { t } = useTranslation()
  const shown = { account, parentAccount, status, bridgePending }
  const FamilyFooter = getFamilyPieces(shown)?.AccountFooter
  return FamilyFooter ? (
    <FamilyFooter {...shown} />
  ) : (
    <AccountFees {...shown} label={t('send.footer.estimatedFees')} />
  )
}

/** The fees beside the account's icon. Families have names of their own for them. */
export function AccountFees(props: SendAccountFooterProps & { label: ReactNode }) {
  const { account, parentAccount, status, bridgePending, label } = props
  const feesCurrency = getPayingCurrency(getMainAccount(account, parentAccount), status)
  const [unit] = feesCurrency.units
  const { estimatedFees, errors } = status
  // Some chains cannot tell it before they know all that they need.
  const isOpen = bridgePending || Object.keys(errors).length > 0
  const isKnown = estimatedFees.gt(0) || !isOpen
  return (
    <Box horizontal alignItems="center" gap={12}>
      <CurrencyCircleIcon currency={getAccountCurrency(account)} size={40} />
      <div>
        <Text as="div" fontSize={3} color="neutral.c70">
          {label}
        </Text>
        {!isKnown && '-'}
        {isKnown && unit && (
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
        <FeeProblem account={account} parentAccount={parentAccount} status={status} />
      </div>
    </Box>
  )
}

import { findFeeToken } from '#coins/celo/node/fee-currencies.ts'
import { chooseFeeAccount } from '#coins/celo/transaction/fee-assets.ts'
import type { CeloTransaction } from '#coins/celo/transaction.ts'
import {
  getMainAccount,
  hasTokenAccountType,
  subAccountById,
} from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { AccountSelector } from '#design/wallet/select/account-selector.tsx'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'

type Props = StepFieldsProps & { transaction: CeloTransaction }

/** Fees can be paid in CELO, or in some of the account's tokens. */
export default function FeeCurrencyField({ transaction, status, onChange, ...holder }: Props) {
  const { t } = useTranslation()
  const account = getMainAccount(holder.account, holder.parentAccount)
  const { feeCurrencyAccountId } = transaction
  const payer = feeCurrencyAccountId && subAccountById(account, feeCurrencyAccountId)
  return (
    <Box gap={4}>
      <Label as="span">{t('send.steps.amount.feeCurrency')}</Label>
      <AccountSelector
        id="account-fee-currency-placeholder"
        aria-label={t('send.steps.amount.feeCurrency')}
        withSubAccounts
        enforceHideEmptySubAccounts
        filter={({ id }) => id === account.id}
        subAccountFilter={({ token }) => !!findFeeToken(token.contractAddress)}
        value={payer || account}
        error={status.errors.fees}
        onChange={chosen =>
          onChange({
            ...transaction,
            ...chooseFeeAccount(hasTokenAccountType(chosen) ? chosen : undefined),
          } as CeloTransaction)
        }
      />
    </Box>
  )
}

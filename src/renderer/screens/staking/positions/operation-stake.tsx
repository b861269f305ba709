import type { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { OperationType } from '#core/model/operation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { openValidatorPage } from './open-validator-page.ts'

type Props = {
  account: Account
  type: OperationType
  validatorAddress: string
  validatorName: string
  amount: BigNumber
}

/** With whom an operation staked, and how much of it. */
export function OperationStake({ account, type, validatorAddress, validatorName, amount }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const names = labels[type] ?? ['undelegatedFrom', 'undelegatedAmount']
  const [validatorLabel, amountLabel] = names.map(name => t(`operationDetails.extra.${name}`))
  return (
    <>
      <DetailsRow label={validatorLabel}>
        <Link asChild className="min-w-0">
          <button type="button" onClick={() => openValidatorPage(account, validatorAddress)}>
            <span className="truncate">{validatorName}</span>
          </button>
        </Link>
      </DetailsRow>
      <DetailsRow label={amountLabel}>
        <CurrencyUnitValue showCode disableRounding unit={unit} value={amount} />
      </DetailsRow>
    </>
  )
}

const staked = ['delegatedTo', 'delegatedAmount']
const labels: Partial<Record<OperationType, string[]>> = {
  DELEGATE: staked,
  STAKE: staked,
  WITHDRAW: ['withdrawnFrom', 'withdrawnAmount'],
}

import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'

type Props = { operation: Operation; account: AccountLike }
type Deposits = { deposit?: string; refund?: string }

/** What went into the deposit of staking, or came back from it. */
export default function CardanoOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const { deposit, refund, ...extra } = (operation.extra ?? {}) as Deposits
  return (
    <>
      {Object.entries({ deposit, refund }).map(
        ([name, amount]) =>
          amount && (
            <DetailsRow key={name} label={t(`cardano.operation.${name}`)}>
              <CurrencyUnitValue
                showCode
                disableRounding
                unit={unit}
                value={new BigNumber(amount)}
              />
            </DetailsRow>
          ),
      )}
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'

type Props = { operation: Operation; account: AccountLike }
type Deposits = { deposit?: string; refund?: string }

/** What went into the deposit of staking, or came back from it. */
export default function CardanoOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const { deposit, refund, ...extra } = (operation.extra ?? {}) as Deposits
  return (
    <>
      {Object.entries({ deposit, refund }).map(
        ([name, amount]) =>
          amount && (
            <DetailsAmountRow
              key={name}
              account={account}
              label={t(`cardano.operation.${name}`)}
              amount={amount}
            />
          ),
      )}
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}

import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'

type Props = { operation: Operation; account: AccountLike }

/** An offer only changes the balance by its fee, and no more stands in the headline. */
export default function OfferedAmount({ operation: { type, value }, account }: Props) {
  const { t } = useTranslation()
  if ((type !== 'LOCK' && type !== 'UNLOCK') || value.isZero()) return null
  const label = t(`canton.operationDetails.${type === 'LOCK' ? 'offered' : 'returned'}`)
  return <DetailsAmountRow account={account} label={label} amount={value} />
}

import { getCantonResources } from '#coins/canton/account.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function WaitingAlert({ operation, account }: Props) {
  const { t } = useTranslation()
  const { type, blockHeight, recipients } = operation
  // Only the main account knows what still waits.
  const offers = getCantonResources(account)?.pendingTransferProposals
  const isOffered = !offers || offers.some(({ receiver }) => recipients.includes(receiver))
  const isWaiting = (type === 'LOCK' && isOffered) || (type === 'OUT' && blockHeight === null)
  if (!isWaiting) return null
  return <Alert type="primary">{t('canton.operationDetails.waiting')}</Alert>
}

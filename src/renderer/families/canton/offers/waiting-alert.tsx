import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { Alert } from '#design/older/alerts/alert.tsx'

export default function WaitingAlert({ operation }: { operation: Operation }) {
  const { t } = useTranslation()
  const { type, blockHeight } = operation
  const isWaiting = type === 'LOCK' || (type === 'OUT' && blockHeight === null)
  if (!isWaiting) return null
  return <Alert type="primary">{t('canton.operationDetails.waiting')}</Alert>
}

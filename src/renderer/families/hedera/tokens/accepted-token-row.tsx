import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { useAcceptedToken } from './use-accepted-token.ts'

export default function AcceptedTokenRow({ operation }: { operation: Operation }) {
  const { t } = useTranslation()
  const token = useAcceptedToken(operation)
  return (
    token && (
      <DetailsRow label={t('hedera.operationDetails.postAccountSection')}>
        {`${token.contractAddress} (${token.name})`}
      </DetailsRow>
    )
  )
}

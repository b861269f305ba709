import type { TonComment } from '#coins/ton/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'

export function CommentRow({ operation }: { operation: Operation }) {
  const { t } = useTranslation()
  const comment: TonComment | undefined = operation.extra?.comment
  if (!comment?.text) return null
  return (
    <DetailsRow label={t('families.ton.memo')}>
      <Ellipsis canSelect>{comment.text}</Ellipsis>
    </DetailsRow>
  )
}

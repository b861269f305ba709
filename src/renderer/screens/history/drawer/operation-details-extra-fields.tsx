import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { Ellipsis } from '#design/components/text-pieces/ellipsis.tsx'
import { DetailsRow } from './details-row.tsx'

/** What the chain adds to an operation, as far as it can be read. */
export function OperationDetailsExtraFields({ operation }: { operation: Operation }) {
  const { t } = useTranslation()
  // Who sends pays the fee. Only somebody else is worth a line.
  const isUsual = ([key, value]: [string, unknown]) =>
    key === 'feePayer' && operation.senders.includes(String(value))
  const entries = listReadableEntries(operation.extra).filter(entry => !isUsual(entry))
  return entries.map(([key, value]) => (
    <DetailsRow key={key} label={t(`operationDetails.extra.${key}`, { defaultValue: key })}>
      <Ellipsis canSelect>{String(value)}</Ellipsis>
    </DetailsRow>
  ))
}

function listReadableEntries(extra: unknown): [key: string, value: unknown][] {
  if (typeof extra !== 'object' || extra === null || Array.isArray(extra)) return []
  return Object.entries(extra).filter(
    ([, value]) => value !== undefined && typeof value !== 'object' && typeof value !== 'function',
  )
}

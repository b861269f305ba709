import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'

/** A token that was accepted has a line of its own. */
export default function HederaOperationDetails({ operation }: { operation: Operation }) {
  const { associatedTokenId: _shownAbove, ...extra } = operation.extra ?? {}
  return <OperationDetailsExtraFields operation={{ ...operation, extra }} />
}

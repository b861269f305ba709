import type { TransactionStatus } from '#core/model/transaction.ts'
import type { StatusMessage } from '../../flow/session/flow-session.ts'

/** How analytics know a problem of the transaction: by the field of its status that holds it. */
export function buildStatusMessage(
  error: Error,
  messageType: StatusMessage['messageType'],
  status: Pick<TransactionStatus, 'errors' | 'warnings'>,
  extraSuppressed: readonly string[] = [],
  fallbackId = 'error:unknown',
): StatusMessage {
  const problems = [
    ...listProblems('error', status.errors),
    ...listProblems('warning', status.warnings),
  ]
  const messageId = problems.find(problem => problem.error === error)?.id ?? fallbackId
  const others = problems.map(({ id }) => id).filter(id => id !== messageId)
  return { messageId, messageType, suppressedErrors: [...others, ...extraSuppressed] }
}

function listProblems(type: StatusMessage['messageType'], errors: Record<string, Error>) {
  return Object.entries(errors)
    .filter(([, error]) => error)
    .map(([key, error]) => ({ id: `${type}:${key}`, error }))
}

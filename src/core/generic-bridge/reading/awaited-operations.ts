import { isOverdue } from '#core/bridge-builders/settled-operations.ts'
import type { Operation } from '#core/model/operation.ts'
import type { ChainModule } from '../chain-module.ts'

/** The pending operations that may still reach a block. */
export async function findAwaitedOperations(
  module: ChainModule,
  pending: Operation[],
): Promise<Operation[]> {
  const overdue = new Set(pending.filter(isOverdue).map(({ hash }) => hash))
  const lost = new Set<string>()
  await Promise.all(
    [...overdue].map(async hash => {
      if (!(await isAwaited(module, hash))) lost.add(hash)
    }),
  )
  return pending.filter(({ hash }) => !lost.has(hash))
}

/** Without an answer it is: who takes a payment for lost pays twice. */
async function isAwaited({ api, context }: ChainModule, hash: string): Promise<boolean> {
  if (!api.hasTransaction) return false
  try {
    return await api.hasTransaction(context, hash)
  } catch {
    return true
  }
}

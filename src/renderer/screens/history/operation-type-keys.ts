import type { OperationType } from '#core/model/operation.ts'

/** Text keys of what an operation is called. A family may have a name of its own, which goes first. */
export function getOperationTypeTranslationKeys(
  type: OperationType,
  namespace?: string,
): string | string[] {
  const shared = `operation.type.${type}`
  return namespace ? [`${namespace}.operationTypes.${type}`, shared] : shared
}

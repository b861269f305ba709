import { BigNumber } from '#core/amounts/big-number.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { TokenAccount } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash, mergeOperations } from '#core/operations/merge-operations.ts'
import { encodeOperationId, encodeSubOperationId } from '#core/operations/operation-id.ts'
import { bearsFee, type OperationOwner } from './chain-operations.ts'

export type TokenOperation = { token: TokenCurrency; operation: Operation }

export type AccountHistory = {
  /** Of the account itself, with what contracts moved beneath them. */
  operations: Operation[]
  /** Still without the ids of their token accounts. */
  tokenOperations: TokenOperation[]
}

/** Puts the movements of one transaction together. */
export function arrangeHistory(
  movements: Operation[],
  owner: OperationOwner,
  findToken: (extra: Operation['extra']) => TokenCurrency | undefined,
): AccountHistory {
  const tokenOperations: TokenOperation[] = []
  const operations = [...indexByHash(movements).values()].flatMap(transaction => {
    const tokenParts = transaction.filter(isTokenMovement)
    const ownParts = transaction.filter(part => !isTokenMovement(part))
    const internalOperations = ownParts.filter(({ extra }) => extra.internal).map(withoutSources)
    const coinOperations = ownParts.filter(({ extra }) => !extra.internal).map(withoutSources)

    const known = tokenParts.flatMap(operation => {
      const token = findToken(operation.extra)
      return token ? [{ token, operation: withoutSources(operation) }] : []
    })
    tokenOperations.push(...known)

    const hasPaid = tokenParts.some(({ fee }) => fee.gt(0)) && !coinOperations.some(bearsFee)
    if (coinOperations.length === 0 || hasPaid) {
      const frame = makeFrame(transaction, owner, hasPaid)
      const isEmpty = known.length === 0 && internalOperations.length === 0
      // Anyone can send tokens that nobody knows.
      if (!hasPaid && isEmpty) return []
      coinOperations.push(frame)
    }
    const [first, ...others] = coinOperations as [Operation, ...Operation[]]
    return internalOperations.length > 0
      ? [{ ...first, internalOperations }, ...others]
      : coinOperations
  })
  return { operations, tokenOperations }
}

function isTokenMovement({ extra }: Operation): boolean {
  return !!extra.assetReference || !!extra.assetOwner
}

/** Stands for what the account paid when it moved tokens only, or for what others did. */
function makeFrame(parts: Operation[], owner: OperationOwner, hasPaid: boolean): Operation {
  const part = parts.find(one => isTokenMovement(one) && one.fee.gt(0)) ?? (parts[0] as Operation)
  const type = hasPaid ? 'FEES' : 'NONE'
  const { feeCurrencyAddress } = part.extra
  return {
    ...part,
    id: encodeOperationId(owner.id, part.hash, type),
    type,
    value: feeCurrencyAddress ? new BigNumber(0) : part.fee,
    senders: part.extra.parentSenders ?? part.senders,
    recipients: part.extra.parentRecipients ?? part.recipients,
    extra: feeCurrencyAddress ? { feeCurrencyAddress } : {},
  }
}

/** The operation's own fields say it by now. */
function withoutSources(operation: Operation): Operation {
  const {
    assetAmount: _amount,
    assetSenders: _senders,
    assetRecipients: _recipients,
    parentSenders: _parentSenders,
    parentRecipients: _parentRecipients,
    ...extra
  } = operation.extra
  return { ...operation, extra }
}

/** The operations of one token account. */
export function toTokenAccountOperations(accountId: string, operations: Operation[]): Operation[] {
  const counts = new Map<string, number>()
  return operations.map(operation => {
    const { hash, type, extra } = operation
    const index = counts.get(`${hash} ${type}`) ?? 0
    counts.set(`${hash} ${type}`, index + 1)
    const id =
      index > 0
        ? encodeSubOperationId(accountId, hash, type, index)
        : encodeOperationId(accountId, hash, type)
    return { ...operation, id, accountId, contract: extra.assetReference }
  })
}

/**
 * The known operations with those that the chain lists. A known one of later blocks than `fromHeight`
 * that is not listed any more went with its block, when the chain took another branch. The blocks from
 * `firstRead` up to there were only read for what services list late: that can turn one operation of a
 * transaction into another one. `isReadAnew`: the known ones tell what an older version made of them, also
 * where a merge does not look.
 */
export function updateHistory(
  known: Operation[],
  fetched: Operation[],
  fromHeight: number,
  { firstRead = fromHeight, isReadAnew = false } = {},
): Operation[] {
  const ids = new Set(fetched.map(({ id }) => id))
  const hashes = new Set(fetched.map(({ hash }) => hash))
  const isKept = ({ id, hash, blockHeight }: Operation) => {
    if (ids.has(id)) return !isReadAnew
    if (fromHeight === 0 || (blockHeight ?? 0) > fromHeight) return false
    return (blockHeight ?? 0) <= firstRead || !hashes.has(hash)
  }
  const kept = known.every(isKept) ? known : known.filter(isKept)
  return mergeOperations(kept, fetched)
}

/** Sub-operations are the same objects as in the token accounts. */
export function attachSubOperations(
  operations: Operation[],
  subAccounts: TokenAccount[],
): Operation[] {
  const byHash = indexByHash(subAccounts.flatMap(subAccount => subAccount.operations))
  const attached = operations.map(operation => {
    const subOperations = byHash.get(operation.hash)
    const isAttached =
      operation.subOperations?.length === subOperations?.length &&
      !subOperations?.some((part, index) => part !== operation.subOperations?.[index])
    return isAttached ? operation : { ...operation, subOperations }
  })
  return attached.every((operation, index) => operation === operations[index])
    ? operations
    : attached
}

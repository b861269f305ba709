import type { Operation } from '#core/model/operation.ts'

/** The hash is empty until the transaction has been broadcast. */
export function encodeOperationId(accountId: string, hash: string, type: string): string {
  return `${accountId}-${hash}-${type}`
}

/** For several operations of one type in one transaction. */
export function encodeSubOperationId(
  accountId: string,
  hash: string,
  type: string,
  index: number,
): string {
  return `${encodeOperationId(accountId, hash, type)}-i${index}`
}

/** Reads from the end: the addresses of some chains contain dashes, types and hashes do not. */
export function decodeOperationId(id: string): { accountId: string; hash: string; type: string } {
  const parts = /^(.*)-([^-]*)-([^-]*)$/s.exec(id.replace(/-i\d+$/, ''))
  if (!parts) throw new Error('invalid operation id')
  const [, accountId = '', hash = '', type = ''] = parts
  return { accountId, hash, type }
}

/** What a broadcast adds to an optimistic operation. */
export function patchOperationWithHash(operation: Operation, hash: string): Operation {
  return {
    ...operation,
    hash,
    id: encodeOperationId(operation.accountId, hash, operation.type),
    ...(operation.subOperations && {
      subOperations: operation.subOperations.map(sub => patchOperationWithHash(sub, hash)),
    }),
    ...(operation.nftOperations && {
      nftOperations: operation.nftOperations.map((nft, index) => ({
        ...nft,
        hash,
        id: encodeSubOperationId(nft.accountId, hash, nft.type, index),
      })),
    }),
  }
}

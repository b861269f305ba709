import type { ZcashOperationExtra } from '#coins/zcash/history/private-operations.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { getOperationCounterpartyAddress } from '#renderer/screens/history/rows/counterparty.ts'
import { Counterparty } from '#renderer/screens/history/rows/operation-cells.tsx'

const isShielded = ({ type }: Operation) => type.startsWith('SHIELDED_TX_')

/** A private counterparty stays private on a screen that others may see. */
export function ZcashOperationAddressCell({ operation }: { operation: Operation }) {
  if (operation.type === 'SHIELDED_TX_INTERNAL') return null
  const isPrivate =
    isShielded(operation) || !getOperationCounterpartyAddress(operation).startsWith('t')
  return <Counterparty operation={operation} isPrivate={isPrivate} />
}

function findPool({ extra, type }: Operation): string | undefined {
  const pool = /^SHIELDED_TX_(SAPLING|ORCHARD|IRONWOOD)_/.exec(type)?.[1]
  if (pool) return `shielded${pool[0]}${pool.slice(1).toLowerCase()}Tx`
  return (extra as ZcashOperationExtra | undefined)?.zcashPrivate && 'shieldedIronwoodTx'
}

export function ZcashOperationDetails(props: { operation: Operation; account: AccountLike }) {
  const { t } = useTranslation()
  const { blockHeight, extra } = props.operation
  const { memo }: ZcashOperationExtra = extra ?? {}
  const pool = findPool(props.operation)
  const label = (name: string) => t(`zcash.operationDetails.${name}`)
  return (
    <>
      {pool && <DetailsRow label={label('txType')}>{label(pool)}</DetailsRow>}
      {blockHeight !== null && <DetailsRow label={label('blockHeight')}>{blockHeight}</DetailsRow>}
      {memo && <DetailsRow label={label('memo')}>{memo}</DetailsRow>}
    </>
  )
}

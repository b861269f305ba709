import { decodeAccountId } from '#core/accounts/account-id.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Operation } from '#core/model/operation.ts'
import { Ellipsis } from '#design/older/text-pieces/ellipsis.tsx'
import { DetailsRow } from './details-row.tsx'

/** By these the wallet finds the token and the type, which the details name, and what counts. */
const ownNotes = [
  'assetReference',
  'assetOwner',
  'talisoOpType',
  'feeCurrencyAddress',
  'internal',
  'contract',
]

/** What the chain adds to an operation, as far as it can be read. */
export function OperationDetailsExtraFields({ operation }: { operation: Operation }) {
  const { t, i18n } = useTranslation()
  return listReadableEntries(operation).map(([key, value]) => {
    const names = [`operationDetails.extra.${key}`]
    // What the chain says in codes has words of its own.
    const word = `operationDetails.extra.${key}.${value}`
    // Named as where it was entered: XRP has a tag.
    if (key === 'memo')
      names.unshift(`families.${decodeAccountId(operation.accountId).currencyId}.memo`)
    return (
      <DetailsRow key={key} label={t(names, { defaultValue: key })}>
        <Ellipsis canSelect>{i18n.exists(word) ? t(word) : String(value)}</Ellipsis>
      </DetailsRow>
    )
  })
}

function listReadableEntries({ extra, senders }: Operation): [key: string, value: unknown][] {
  if (typeof extra !== 'object' || extra === null || Array.isArray(extra)) return []
  return Object.entries(extra).filter(
    ([key, value]) =>
      value !== undefined &&
      typeof value !== 'object' &&
      typeof value !== 'function' &&
      !ownNotes.includes(key) &&
      // Who sends pays the fee. Only somebody else is worth a line.
      !(key === 'feePayer' && senders.includes(String(value))),
  )
}

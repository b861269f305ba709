import { Trans } from 'react-i18next'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { getAddressExplorerUrl, getDefaultExplorerView } from '#core/currencies/explorer-views.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import {
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'

export type OperationVote = {
  address: string
  /** Without one, the address stands for it. */
  name?: string | undefined
  /** In the account's smallest unit, or a count as it stands. */
  votes: BigNumber | string
}

export type OperationVotesProps = {
  account: Account
  votes: readonly OperationVote[]
  /** On the screen that compares with the device, which has its own label. */
  isTransactionField?: boolean | undefined
}

/** To whom an operation gave how much. */
export function OperationVotes({ account, votes, isTransactionField }: OperationVotesProps) {
  const { t } = useTranslation()
  if (votes.length === 0) return null
  const lines = votes.map((vote, index) => (
    // An address may stand there twice.
    <VoteLine key={`${vote.address} ${index.toString()}`} account={account} vote={vote} />
  ))
  if (isTransactionField) return lines
  return <DetailsRow label={t('operationDetails.extra.validators')}>{lines}</DetailsRow>
}

function VoteLine({ account, vote }: { account: Account; vote: OperationVote }) {
  const { address, name = address, votes } = vote
  const unit = useAccountUnit(account)
  const locale = useAppSelector(localeSelector)
  const discreet = useAppSelector(discreetModeSelector)
  const page = getAddressExplorerUrl(getDefaultExplorerView(account.currency), address)
  const amount =
    typeof votes === 'string'
      ? discreet
        ? '***'
        : votes
      : formatCurrencyUnit(unit, votes, { showCode: true, locale, discreet })
  return (
    <div className="flex flex-col items-end gap-2 py-4 body-3 text-muted">
      <span>
        <Trans
          i18nKey="operationDetails.extra.votesAddress"
          values={{ votes: amount, name }}
          components={[<b key="votes" />, <b key="name" />]}
        />
      </span>
      {page ? (
        <Link asChild className="wrap-anywhere text-end">
          <button type="button" onClick={() => openURL(page, 'OpenURL', {}, { sensitive: true })}>
            {address}
          </button>
        </Link>
      ) : (
        <span className="wrap-anywhere text-end">{address}</span>
      )}
    </div>
  )
}

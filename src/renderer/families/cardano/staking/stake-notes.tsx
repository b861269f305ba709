import { type CardanoDelegation, fromDelegationRaw, mustVoteFirst } from '#coins/cardano/account.ts'
import type { CardanoTransaction } from '#coins/cardano/transaction.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = { account: Account; transaction: CardanoTransaction }

/** What the payment does beside its purpose: deposits, rewards and the vote. */
export function StakeNotes({ account, transaction }: Props) {
  const { t } = useTranslation()
  const write = useAmountText(account)
  const { mode, delegation: raw, protocolParams } = transaction
  // Until the chain was asked, nothing is known.
  if (raw === undefined || !protocolParams) return null
  const delegation = raw ? fromDelegationRaw(raw) : undefined
  const notes = listNotes(mode, delegation, new BigNumber(protocolParams.stakeKeyDeposit))
  return (
    <ul className="flex flex-col gap-8 body-2 text-muted">
      {notes.map(([name, amount]) => (
        <li key={name}>{t(`cardano.delegation.notes.${name}`, { amount: write(amount) })}</li>
      ))}
    </ul>
  )
}

type Note = [name: 'deposit' | 'refund' | 'rewards' | 'vote', amount: BigNumber]

function listNotes(
  mode: CardanoTransaction['mode'],
  delegation: CardanoDelegation | undefined,
  newDeposit: BigNumber,
): Note[] {
  const notes: Note[] = []
  if (mode === 'delegate' && !delegation?.status) notes.push(['deposit', newDeposit])
  if (!delegation) return notes
  if (mode === 'undelegate') notes.push(['refund', new BigNumber(delegation.deposit)])
  const isVoteNeeded = mustVoteFirst(delegation)
  if (isVoteNeeded && mode === 'delegate') notes.push(['vote', delegation.rewards])
  if (!isVoteNeeded && delegation.rewards.gt(0)) notes.push(['rewards', delegation.rewards])
  return notes
}

export function useAmountText(account: Account): (amount: BigNumber) => string {
  const unit = useAccountUnit(account)
  const locale = useAppSelector(localeSelector)
  return amount =>
    formatCurrencyUnit(unit, amount, { showCode: true, disableRounding: true, locale })
}

import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { useMaybeAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import {
  getRecipientDisplay,
  type RecipientDisplay,
} from '../../flow/contacts/recipient-display.ts'
import { useSendContacts } from '../../flow/contacts/send-contacts.ts'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'
import { useViewOperation } from './use-view-operation.ts'

/** What a payment to someone comes down to. */
export type PaySuccessSummary = {
  /** When it is a contact. */
  recipient: RecipientDisplay['contact']
  recipientLabel: string
  amountFormatted: string
  fromAccountName: string
  networkIcon: { id: string; ticker: string } | undefined
  /** Until the network has taken the payment in. */
  estimatedTime: string | undefined
  onViewTransaction(): void
  onClose(): void
}

export function usePaySuccessSummary(): PaySuccessSummary {
  const { state } = useSendFlowState()
  const { account, parentAccount, currency } = state.account
  const { close } = useSendFlowActions()
  const { isEnabled, contacts } = useSendContacts()
  const { contact, recipientDisplayValue } = getRecipientDisplay({
    recipient: state.recipient,
    contacts,
    currencyId: account ? getAccountCurrency(account).id : undefined,
    isContactsFeatureEnabled: isEnabled,
  })
  const nameContact = useContactDisplayName()
  const write = useAmountWriter({ disableRounding: true })
  const unit = useMaybeAccountUnit(account) ?? currency?.units[0]
  const { transaction, status } = state.transaction
  // The bridge works out what everything comes to.
  const amount = transaction && !transaction.useAllAmount ? transaction.amount : status.amount
  const network = account && getMainAccount(account, parentAccount).currency
  return {
    recipient: contact,
    recipientLabel: contact ? nameContact(contact) : recipientDisplayValue,
    amountFormatted: unit ? write(unit, amount) : '',
    // A token has no name of its own.
    fromAccountName: useMaybeAccountName(parentAccount ?? account) ?? '',
    networkIcon: network ? { id: network.id, ticker: network.ticker } : undefined,
    estimatedTime: estimateTime(currency),
    onViewTransaction: useViewOperation(),
    onClose: close,
  }
}

/** One block. */
export function estimateTime(currency: CryptoOrTokenCurrency | undefined): string | undefined {
  const seconds = currency && 'blockAvgTime' in currency ? currency.blockAvgTime : undefined
  if (!seconds || seconds < 0) return undefined
  return seconds < 60 ? `~${Math.round(seconds)}s` : `~${Math.round(seconds / 60)} min`
}

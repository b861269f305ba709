import type { EvmTransaction } from '#coins/evm/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Recipient } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { SummaryRow } from '#renderer/screens/classic-send/summary/summary-row.tsx'
import { useCall } from './use-call.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  transaction: TransactionCommon
}

/** The data of a token's own transfer are those of a payment. */
const useCallOf = ({ account, parentAccount, transaction }: Props) =>
  useCall(
    getMainAccount(account, parentAccount),
    transaction.recipient,
    account.type === 'Account' ? (transaction as EvmTransaction).data : undefined,
  )

/** A contract is no recipient, and devices do not show it as one. */
export function CallOrRecipient(props: Props) {
  const { t } = useTranslation()
  const call = useCallOf(props)
  if (!call) return <Recipient {...props.transaction} />
  return (
    <>
      {t(`families.evm.call.${call.kind}`)}
      <WholeAddress address={props.transaction.recipient} />
    </>
  )
}

export function CallRows(props: Props) {
  const { t } = useTranslation()
  const call = useCallOf(props)
  if (!call?.party) return null
  return (
    <>
      <SummaryRow label={t(`families.evm.call.party.${call.kind}`)}>
        <WholeAddress address={call.party} />
      </SummaryRow>
      <SummaryRow label={t(`families.evm.call.amount.${call.kind}`)}>{call.amount}</SummaryRow>
    </>
  )
}

import { useMemo } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { ErrorBanner } from '#design/older/alerts/error-banner.tsx'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Label } from '#design/older/text-pieces/label.tsx'
import { EditOperationPanel } from '#design/wallet/operations/edit-operation-panel.tsx'
import { AccountSelector } from '#design/wallet/select/account-selector.tsx'
import { RecipientField } from '#renderer/screens/flow-frame/recipient/recipient-field.tsx'
import { forceAutoFocusOnMemoFieldSelector } from '#renderer/shell/store/ui.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { getFamilyPieces, SendRecipientFields } from '../family/send-family-fields.tsx'
import { useIsSendable } from './use-is-sendable.ts'

/** From which account, and to whom. */
export function RecipientContent(props: SendStepProps & { account: AccountLike }) {
  const { t, account, parentAccount, transaction, status, onChangeTransaction } = props
  const isMemoNext = useAppSelector(forceAutoFocusOnMemoFieldSelector)
  const isSendable = useIsSendable()
  const bridge = useAccountBridge(account, parentAccount)
  const stuck = useMemo(
    () => bridge.getStuckAccountAndOperation(account, parentAccount),
    [bridge, account, parentAccount],
  )
  const mainAccount = getMainAccount(account, parentAccount)
  const family = getFamilyPieces(props) ?? {}
  const { SendStepRecipientFromSelector, SendStepAboveRecipientInput } = family
  const isSelfTransfer = !!transaction && !!family.isSelfTransfer?.(transaction)
  const shared = transaction && {
    ...props,
    transaction,
    parentAccount: parentAccount ?? null,
    onChange: onChangeTransaction,
  }

  function changeAccount(next: AccountLike, parent?: Account) {
    if (!isSelfTransfer) return props.onChangeAccount(next, parent)
    // The address of the account before would be somebody else's.
    const payer = { account: next, ...(parent && { parentAccount: parent }), transaction }
    props.onChangeAccount(next, parent, family.getSelfTransferTarget?.(payer)?.address ?? '')
  }

  return (
    <Box flow={4}>
      <ServiceStatusWarnings currencies={[mainAccount.currency]} />
      {status.errors.sender && <ErrorBanner error={status.errors.sender} mb={0} />}
      {stuck && <EditOperationPanel {...stuck} />}
      <Box flow={1}>
        <Label as="span">{t('send.steps.details.selectAccountDebit')}</Label>
        <AccountSelector
          id="account-debit-placeholder"
          aria-label={t('send.steps.details.selectAccountDebit')}
          autoFocus={!props.openedFromAccount}
          withSubAccounts
          enforceHideEmptySubAccounts
          filter={isSendable}
          value={account}
          onChange={changeAccount}
        />
      </Box>
      {shared && (
        <>
          {SendStepRecipientFromSelector && <SendStepRecipientFromSelector {...shared} />}
          {SendStepAboveRecipientInput && <SendStepAboveRecipientInput {...shared} />}
          {isSelfTransfer ? (
            <FilledInRecipient address={transaction.recipient} />
          ) : (
            <RecipientField
              account={account}
              parentAccount={parentAccount}
              transaction={transaction}
              status={status}
              onChangeTransaction={onChangeTransaction}
              autoFocus={props.openedFromAccount && !isMemoNext}
              initValue={props.maybeRecipient}
              resetInitValue={props.onResetMaybeRecipient}
            />
          )}
          <SendRecipientFields {...shared} autoFocus={isMemoNext} />
        </>
      )}
    </Box>
  )
}

function FilledInRecipient({ address }: { address: string }) {
  const { t } = useTranslation()
  return (
    <Box flow={1}>
      <Label as="span">{t('send.steps.recipient.label')}</Label>
      <div className="rounded-md bg-surface p-16">
        <WholeAddress address={address} data-testid="send-filled-in-recipient" />
      </div>
    </Box>
  )
}

import { useEffect, useEffectEvent, useId } from 'react'
import type { ZcashAccount } from '#coins/zcash/account.ts'
import type { ZcashTransaction } from '#coins/zcash/transaction.ts'
import { useAccountBridge } from '#core/bridges/use-account-bridge.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import type { FamilyUiModule, StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { usePrivateAccount } from '../private-balance/use-private-account.ts'

/** The account's address on the other side, if it has one. */
function findTarget(
  { freshAddress, privateInfo }: ZcashAccount,
  { sender }: ZcashTransaction,
): string | undefined {
  if (sender === 'private') return freshAddress
  return privateInfo?.ufvk ? (privateInfo.shieldedAddress ?? undefined) : undefined
}

export const getSelfTransferTarget: FamilyUiModule['getSelfTransferTarget'] = ({
  account,
  transaction,
}) => {
  const isPrivate = (transaction as ZcashTransaction).sender === 'private'
  const hasKey = !!(account as ZcashAccount).privateInfo?.ufvk
  const address = findTarget(account as ZcashAccount, transaction as ZcashTransaction)
  if (!address || !hasKey) return undefined
  const translationKey = isPrivate ? 'zcash.toPublicBalance' : 'zcash.toPrivateBalance'
  return { address, translationKey, isDestinationPublic: isPrivate }
}

export const isSelfTransfer: FamilyUiModule['isSelfTransfer'] = transaction =>
  (transaction as ZcashTransaction).selfTransfer === true

/** Moves coins between the two balances of the account. */
export function SelfTransferSwitch(props: StepFieldsProps) {
  const account = usePrivateAccount(props.account)
  return account && <SwitchRow {...props} account={account} />
}

function SwitchRow({ account, onChange, ...props }: StepFieldsProps & { account: ZcashAccount }) {
  const { t } = useTranslation()
  const id = useId()
  const bridge = useAccountBridge<ZcashTransaction>(account)
  const transaction = props.transaction as ZcashTransaction
  const { recipient, selfTransfer = false, sender } = transaction
  const isPrivate = sender === 'private'
  const target = findTarget(account, transaction)
  const set = (isOn: boolean) =>
    onChange(
      bridge.updateTransaction(transaction, {
        selfTransfer: isOn,
        recipient: isOn ? (target ?? '') : '',
      }),
    )
  // The other balance has another address, or none.
  const isStale = selfTransfer && recipient !== target
  const follow = useEffectEvent(() => set(target !== undefined))
  useEffect(() => {
    if (isStale) follow()
  }, [isStale])
  const text = (name: string) => t(`zcash.shielded.send.selfTransfer.${name}`)
  return (
    <div className="flex flex-col gap-8" data-testid="zcash-self-transfer-toggle">
      <div className="flex items-center justify-between gap-16">
        <label htmlFor={id} className="body-3">
          {text(isPrivate ? 'toPublic' : 'toPrivate')}
        </label>
        <Switch
          id={id}
          size="sm"
          selected={selfTransfer}
          disabled={!target}
          onChange={set}
          data-testid="zcash-self-transfer-switch"
        />
      </div>
      {!target && (
        <p className="body-3 text-muted" data-testid="zcash-self-transfer-unavailable">
          {text('unavailable')}
        </p>
      )}
      {selfTransfer && isPrivate && (
        <Alert type="warning" data-testid="zcash-self-transfer-privacy-warning">
          {text('privacyWarning')}
        </Alert>
      )}
    </div>
  )
}

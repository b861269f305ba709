import { getMainAccount } from '#core/accounts/account-parts.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { TransactionConfirmField } from '#design/older/steps/confirm-transaction.tsx'
import { ValidatorLink } from '#renderer/screens/staking/positions/validator-link.tsx'
import { useBakers } from './use-bakers.ts'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  field: DeviceTransactionField
}

/** The device shows the address, which says little. */
export default function BakerOnDevice({ account, parentAccount, field }: Props) {
  const { nameOf } = useBakers()
  const address = 'address' in field ? String(field.address) : ''
  const name = nameOf(address)
  return (
    <TransactionConfirmField label={field.label}>
      <ValidatorLink
        account={getMainAccount(account, parentAccount)}
        address={address}
        className="min-w-0 max-w-256 body-3"
      >
        {name === address ? shortAddress(address) : name}
      </ValidatorLink>
    </TransactionConfirmField>
  )
}

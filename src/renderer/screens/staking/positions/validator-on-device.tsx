import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import { AddressField } from '#renderer/shell/device-action/screens/review/transaction-fields.tsx'
import { useValidators } from '../use-validators.tsx'

type Props = {
  account: AccountLike
  parentAccount?: Account | null
  /** Its `address` is the validator's. */
  field: DeviceTransactionField
}

/** The device shows the address, which is compared with it; but people know the name. */
export default function ValidatorOnDevice({ account, parentAccount, field }: Props) {
  const { nameOf } = useValidators(getMainAccount(account, parentAccount).currency.id)
  const { label } = field
  const address = 'address' in field ? String(field.address) : ''
  const name = nameOf(address)
  return <AddressField label={name === address ? label : `${label}: ${name}`} address={address} />
}

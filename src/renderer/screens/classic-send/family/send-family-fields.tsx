import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { StepFieldsProps } from '../../../shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '../../../shell/families/family-ui-modules.ts'

/** What the account's family asks for beside the amount, such as the fee. */
export function SendAmountFields(props: StepFieldsProps) {
  const Fields = getFamilyPieces(props)?.sendAmountFields?.component
  return Fields && <Fields {...props} />
}

/** What the account's family asks for beside the recipient, such as a memo. */
export function SendRecipientFields(props: StepFieldsProps) {
  const Fields = getFamilyPieces(props)?.sendRecipientFields?.component
  return Fields && <Fields {...props} />
}

type Holder = { account: AccountLike; parentAccount?: Account | null | undefined }

export const getFamilyPieces = ({ account, parentAccount }: Holder) =>
  getFamilyUiModule(getFamilyOfAccount(account, parentAccount))

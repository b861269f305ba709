import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { StepFieldsProps } from '#renderer/shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { MemoField } from './memo-field.tsx'

/** What the account's family asks for beside the amount, such as the fee. */
export function SendAmountFields(props: StepFieldsProps) {
  const Fields = getFamilyPieces(props)?.sendAmountFields?.component
  return Fields && <Fields {...props} />
}

/** What the account's family asks for beside the recipient, such as a memo. */
export function SendRecipientFields(props: StepFieldsProps) {
  const Fields = getFamilyPieces(props)?.sendRecipientFields?.component
  if (Fields) return <Fields {...props} />
  const { currency } = getMainAccount(props.account, props.parentAccount)
  return sendFeatures.hasMemo(currency) && <MemoField {...props} />
}

type Holder = { account: AccountLike; parentAccount?: Account | null | undefined }

export const getFamilyPieces = ({ account, parentAccount }: Holder) =>
  getFamilyUiModule(getFamilyOfAccount(account, parentAccount))

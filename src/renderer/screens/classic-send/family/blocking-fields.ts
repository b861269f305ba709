import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Account } from '#core/model/account.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'

/** Where the memo is a field of its own, other errors than the declared ones belong to it. */
const memoFields: Partial<Record<string, string[]>> = {
  internet_computer: ['transaction'],
  casper: ['sender'],
}

/** The family's errors that keep the user on the recipient step. */
export function getFieldsForFamily(
  { currency }: Account,
  hasMemoTags: boolean,
  slot: FamilyUiModule['sendRecipientFields'],
): string[] {
  const declared = slot?.fields ?? (sendFeatures.hasMemo(currency) ? ['transaction'] : [])
  return (hasMemoTags && memoFields[currency.family]) || declared
}

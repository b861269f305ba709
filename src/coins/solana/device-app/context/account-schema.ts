import type { MessageAccount } from '../formats/read-message.ts'
import type { AccountSchema } from './instruction-descriptor.ts'

const NO_MAXIMUM = 255

/** Why an instruction is not the described one; nothing when its accounts fit. */
export function checkAccountSchema(
  schema: AccountSchema,
  accounts: readonly Pick<MessageAccount, 'isSigner' | 'isWritable'>[],
): string | undefined {
  const { count_min: least, count_max: most, slots, remaining_policy: remaining } = schema
  const count = accounts.length
  if (count < least) return `account count ${count} below COUNT_MIN ${least}`
  if (most !== NO_MAXIMUM && count > most) return `account count ${count} above COUNT_MAX ${most}`
  for (const [index, { isSigner, isWritable }] of accounts.entries()) {
    const { signer, writable } = slots[index] ?? remaining
    const checks = [
      ['a signer', signer, isSigner],
      ['writable', writable, isWritable],
    ] as const
    for (const [what, policy, isSo] of checks) {
      if (isSo && policy === 'FORBIDDEN')
        return `slot ${index} is ${what} but the schema forbids it`
      if (!isSo && policy === 'REQUIRED') {
        return `slot ${index} is not ${what} but the schema requires it`
      }
    }
  }
  return undefined
}

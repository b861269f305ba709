import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import { trimUnseen } from '#core/display/unseen-marks.ts'
import { getRegistriesForDomain } from '#core/domain-names/registries.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { DomainResolution, TransactionCommon } from '#core/model/transaction.ts'
import type { SendRecipient } from '../flow-types.ts'

/** The transaction that pays this recipient, with the memo; without one it pays nobody. */
export function withRecipient(
  bridge: AccountBridge,
  transaction: TransactionCommon,
  recipient: SendRecipient | null,
): TransactionCommon {
  const addressed = bridge.updateTransaction(transaction, {
    recipient: recipient?.address ?? '',
    recipientDomain: recipient ? findDomain(recipient) : undefined,
  })
  const { value = '', type } = recipient?.memo ?? {}
  const memoPatch = buildFamilyMemoPatch(transaction.family, trimUnseen(value), type, addressed)
  return bridge.updateTransaction(addressed, memoPatch)
}

/** With it, the device can show the name too. */
function findDomain({ address, ensName }: SendRecipient): DomainResolution | undefined {
  const registry = ensName && getRegistriesForDomain(ensName)[0]
  if (!registry) return undefined
  return { registry: registry.name, address, domain: ensName, type: 'forward' }
}

import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import type { Account } from '#core/model/account.ts'
import type { MessageToSign } from '#core/model/coin-module-descriptor.ts'

/** The message as the user reads it and the device signs it. Fails where the family signs none. */
export async function prepareMessageToSign(
  account: Account,
  message: string,
): Promise<MessageToSign> {
  const family = getFamilyOfAccount(account)
  const setup = await loadCoinModulePart(family, 'loadSetup')
  const signer = setup?.messageSigner
  if (!signer) throw new Error(`accounts of ${account.currency.name} cannot sign messages`)
  return signer.prepareMessageToSign?.({ account, message }) ?? { message }
}

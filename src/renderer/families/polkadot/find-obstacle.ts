import {
  controllerIsOtherAccount,
  getResources,
  hasPendingOfType,
  stashIsOtherAccount,
} from '#coins/polkadot/account.ts'
import type { Account } from '#core/model/account.ts'

/** Why the account can do nothing about stakes at present, as the end of a text's key. */
export function findObstacle(account: Account): string | undefined {
  if (controllerIsOtherAccount(account)) return 'externalControllerTooltip'
  if (stashIsOtherAccount(account)) return 'externalStashTooltip'
  const hasStaked = !!getResources(account)?.lockedBalance.gt(0)
  return !hasStaked && hasPendingOfType(account, 'BOND') ? 'hasPendingBondOperation' : undefined
}

import { merge } from 'rxjs'
import {
  type AccountBridge,
  SYNC_TYPE_PRIVATE,
  SYNC_TYPE_PUBLIC,
} from '#core/model/account-bridge.ts'
import type { ZcashAccount } from '../account.ts'
import type { ZcashTransaction } from '../transaction.ts'
import { syncPrivateBalance } from './private-sync.ts'
import { syncPublicBalance } from './public-sync.ts'

/** The private side takes long, and is only read when somebody asks for it. */
export const sync: AccountBridge<ZcashTransaction, ZcashAccount>['sync'] = (account, config) => {
  const { syncType = SYNC_TYPE_PUBLIC } = config
  return merge(
    ...(syncType & SYNC_TYPE_PUBLIC ? [syncPublicBalance(account, config)] : []),
    ...(syncType & SYNC_TYPE_PRIVATE ? [syncPrivateBalance(account)] : []),
  )
}

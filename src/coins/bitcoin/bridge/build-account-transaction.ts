import { FeeNotLoaded, InvalidAddress } from '#core/errors/coin-errors.ts'
import { buildTx } from '../build/build-transaction.ts'
import type { BuildRequest, BuiltTransaction } from '../build/built-transaction.ts'
import {
  type AvailablePayment,
  planAvailablePayment,
} from '../build/picking/plan-available-payment.ts'
import { getPickingStrategy } from '../build/picking/picking-strategies.ts'
import {
  type AddressRecord,
  CHANGE_BRANCH,
  getNewAddress,
  indexAddresses,
  type XpubEngine,
} from '../engine/xpub-engine.ts'
import { getExplorer } from '../explorer/currency-explorer.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../model/account.ts'
import { RbfBuildError } from '../model/errors.ts'
import type { BitcoinTransaction } from '../model/transaction.ts'
import { listPendingInputs } from './pending-inputs.ts'
import { getReplacementFloor } from './replacement-fee.ts'

const replaceableCurrencies = ['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest']

/** Whether later transactions can take the place of the account's own ones while they wait. */
export function isReplaceable(currencyId)...

const REPLACEABLE_SEQUENCE = 0
const FINAL_SEQUENCE = 0xffffffff

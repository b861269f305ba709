import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { getAleoResources } from '../account.ts'
import { hasAleoTokens } from '../config.ts'
import { hasPrivateSource } from '../modes.ts'
import type { AleoTransaction } from '../transaction.ts'
import { chooseRecords } from './choose-records.ts'
import type { SpentRecords } from './craft-transaction.ts'
import { estimatePrivateFee } from './private-payment.ts'

/** In what Aleo differs from the others on the generic bridge. */
export const aleoBridgeHooks = ({ id }: CryptoCurrency): GenericBridgeHooks => ({
  ...(hasAleoTokens(id) && { balanceOptions: {}, ...tokensByAddress(id) }),
  newTransaction: () => ({ mode: 'transfer_public' }),
  modes: {
    transfer_public: ['OUT', 'spent'],
    transfer_private: ['OUT', 'spent'],
    convert_public_to_private: ['OUT', 'spent'],
    convert_private_to_public: ['OUT', 'spent'],
    transfer_token_public: ['OUT', 'spent'],
    transfer_token_private: ['OUT', 'spent'],
    convert_token_public_to_private: ['OUT', 'spent'],
    convert_token_private_to_public: ['OUT', 'spent'],
    bond_public: ['BOND', 'spent'],
    unbond_public: ['UNBOND', 'kept'],
    claim_unbond_public: ['WITHDRAW_UNBONDED', 'none'],
  },
  stakingSupported: true,

  buildIntentData(transaction: AleoTransaction, account): SpentRecords | undefined {
    if (!hasPrivateSource(transaction)) return undefined
    const { amount, fee } = chooseRecords(
      account,
      transaction,
      estimatePrivateFee(account, transaction),
    )
    return amount.length > 0 ? { type: 'records', amount, ...(fee && { fee }) } : undefined
  },

  /** Nobody else has to know it: what is public can be authorised without. */
  getDeviceSignOptions: (transaction, account) =>
    hasPrivateSource(transaction as AleoTransaction)
      ? { viewKey: getAleoResources(account)?.viewKey }
      : undefined,

  describeOptimisticOperation(_mode, account, transaction: AleoTransaction) {
    if (!hasPrivateSource(transaction)) return undefined
    const fee = estimatePrivateFee(account, transaction)
    const chosen = Object.values(chooseRecords(account, transaction, fee)).flat()
    return {
      extra: {
        transactionType: 'private',
        isPrivate: true,
        spentRecords: chosen.flatMap(record => record?.commitment ?? []),
      },
    }
  },
})

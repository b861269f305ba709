import { z } from 'zod'
import { feature, params, texts } from '../feature-flag.ts'

const currencies = () => params({ supportedCurrencyIds: texts })

/** Sending, receiving and staking. */
export const transactionFeatures = {
  newSendFlow: feature(
    'The newer send dialog, family by family',
    () => params({ families: texts, excludedCurrencyIds: texts }),
    {
      enabled: true,
      // A family that is not installed has no accounts, so that naming it here does no harm.
      params: {
        families: [
          'aleo',
          'algorand',
          'aptos',
          'bitcoin',
          'canton',
          'cardano',
          'casper',
          'celo',
          'concordium',
          'cosmos',
          'evm',
          'filecoin',
          'hedera',
          'icon',
          'internet_computer',
          'kaspa',
          'mina',
          'multiversx',
          'near',
          'polkadot',
          'solana',
          'stacks',
          'stellar',
          'sui',
          'tezos',
          'ton',
          'tron',
          'vechain',
          'xrp',
          'zcash',
        ],
        excludedCurrencyIds: [],
      },
    },
  ),
  zvkMemoTag: feature('Reminder of the memo or tag that a recipient may need', undefined, {
    enabled: true,
  }),
  editEvmTx: feature('A pending EVM transaction can be sped up or cancelled', currencies, {
    enabled: true,
    // Those whose current prices are known.
    params: {
      supportedCurrencyIds: ['ethereum', 'polygon', 'bsc', 'avalanche_c_chain', 'ethereum_classic'],
    },
  }),
  editBitcoinTx: feature('A pending Bitcoin transaction can be sped up or cancelled', currencies, {
    enabled: true,
    params: { supportedCurrencyIds: ['bitcoin', 'bitcoin_testnet', 'bitcoin_regtest'] },
  }),
  evmNativeStaking: feature('EVM chains on which the wallet itself stakes', currencies, {
    enabled: true,
    params: { supportedCurrencyIds: ['monad', 'sei_evm'] },
  }),
  zvkTezosStaking: feature('Tezos staking, beside delegation', undefined, { enabled: true }),
  zcashShielded: feature('Private Zcash balances and transfers', undefined, { enabled: true }),
  noah: feature('Receiving from a bank, offered before the address', () =>
    params({ activeCurrencyIds: texts }),
  ),
  receiveStakingFlowConfigDesktop: feature('Staking suggestion after receiving, by currency', () =>
    z.record(z.string(), z.looseObject({ supportLink: z.string().optional() })),
  ),
  stakeAccountBanner: feature('Banner of an account page that suggests to stake', () =>
    params({
      solana: z.looseObject({
        delegate: z.boolean().optional(),
        redelegate: z.boolean().optional(),
      }),
    }),
  ),
}

import { hexToBytes } from '@noble/hashes/utils.js'
import { type ReactNode, Suspense, useState } from 'react'
import { Provider } from 'react-redux'
import { evmFamily } from '#coins/evm/family.ts'
import { evmMockBridge } from '#coins/evm/mock-bridge.ts'
import { type EvmTransaction, type FeeData, TransactionType } from '#coins/evm/transaction.ts'
import { makeTestAccount, makeTestTokenAccount } from '#core/accounts/account-fixtures.ts'
import { emptyStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { setEnv } from '#core/env/env.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { Box } from '#design/older/layout/box.tsx'
import type { SendStepProps } from '#renderer/screens/classic-send/dialog/send-steps.ts'
import { SendSummaryStep } from '#renderer/screens/classic-send/summary/send-summary-step.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { FeeFieldProps } from './fees/evm-fee-fields.tsx'
import { GasLimitField } from './fees/gas-limit-field.tsx'
import { GasPriceField } from './fees/gas-price-field.tsx'
import { MaxFeeField, PriorityFeeField } from './fees/price-fields.tsx'
import { StakeProviderRow } from './providers/stake-provider-row.tsx'
import RedelegateModal from './staking/redelegate-modal.tsx'
import StakingSection from './staking/staking-section.tsx'

supplyFakeHost()
setEnv('MOCK', 'evm')
registerCoinModules([{ ...evmFamily, loadMockBridge: async () => evmMockBridge }])

const gwei = (amount: number) => new BigNumber(amount).shiftedBy(9)
const coins = (amount: number) => new BigNumber(amount).shiftedBy(18)
const price = (gasPrice: number): FeeData => ({
  gasPrice: gwei(gasPrice),
  maxFeePerGas: gwei(gasPrice * 2),
  maxPriorityFeePerGas: gwei(gasPrice / 10),
  nextBaseFee: gwei(gasPrice),
})

const account = makeTestAccount('0x1', { currency: getCryptoCurrencyById('bsc') })
const zero = new BigNumber(0)
const status = { errors: {}, warnings: {}, estimatedFees: zero, amount: zero, totalSpent: zero }
const draft: FeeFieldProps['transaction'] = {
  family: 'evm',
  mode: 'send',
  amount: coins(1),
  recipient: '0x2',
  fees: null,
  chainId: 56,
  nonce: -1,
  gasLimit: new BigNumber(21_000),
  type: TransactionType.legacy,
  gasPrice: gwei(30),
  maxFeePerGas: gwei(60),
  maxPriorityFeePerGas: gwei(3),
  gasOptions: { slow: price(20), medium: price(30), fast: price(45) },
}

function World({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(openModal('MODAL_EVM_REDELEGATE', { account: staker }))
    return store
  })
  return (
    <Provider store={store}>
      <Suspense>{children}</Suspense>
    </Provider>
  )
}

function Fields({ changes = {} }: { changes?: Partial<FeeFieldProps['transaction']> }) {
  const [transaction, setTransaction] = useState({ ...draft, ...changes })
  const field: FeeFieldProps = {
    account,
    transaction,
    status,
    change: (patch: Partial<EvmTransaction>) =>
      setTransaction(latest => ({ ...latest, ...patch }) as typeof latest),
  }
  return (
    <Box width={460} flow={3}>
      {transaction.type === TransactionType.legacy ? (
        <GasPriceField {...field} />
      ) : (
        <>
          <PriorityFeeField {...field} />
          <MaxFeeField {...field} />
        </>
      )}
      <GasLimitField {...field} />
    </Box>
  )
}

export const Fees = () => (
  <World>
    <Box flow={6}>
      <Fields />
      {/* All speeds cost the same. */}
      <Fields changes={{ gasOptions: { slow: price(3), medium: price(3), fast: price(3) } }} />
      <Fields changes={{ type: TransactionType.eip1559 }} />
    </Box>
  </World>
)

const staked = { pendingRewards: coins(0.02), status: 'bonded' }
const staker = makeTestAccount('0x3', {
  currency: getCryptoCurrencyById('sei_evm'),
  balance: coins(20),
  spendableBalance: coins(20),
  stakingResources: {
    ...emptyStakingResources(),
    delegations: [
      {
        ...staked,
        validatorAddress: 'seivaloper1harbour',
        validatorName: 'Harbour',
        amount: coins(12.5),
      },
      { ...staked, validatorAddress: 'seivaloper1nord', amount: coins(3), status: 'activating' },
    ],
    unbondings: [
      {
        validatorAddress: 'seivaloper1harbour',
        validatorName: 'Harbour',
        amount: coins(2),
        status: 'deactivating',
        completionDate: new Date('2027-02-01T10:00:00Z'),
      },
    ],
  },
})

export const Redelegation = () => (
  <World>
    <RedelegateModal account={staker} validatorAddress="seivaloper1harbour" />
  </World>
)

export const Stakes = () => (
  <World>
    <StakingSection account={staker} />
  </World>
)

export const Providers = () => (
  <World>
    <Box width={460}>
      {[
        { id: 'tide', name: 'Tide', icon: 'ethereum:crypto', lst: true, min: 1 },
        { id: 'reef', name: 'Reef', icon: 'Group', min: 32 },
        { id: 'pool', name: 'Pool', icon: 'pool:provider' },
      ].map(provider => (
        <StakeProviderRow
          key={provider.id}
          provider={{ ...provider, kovaAppId: provider.id }}
          onClick={() => {}}
        />
      ))}
    </Box>
  </World>
)

/** An app asks for the right to spend tokens: the contract is no recipient. */
export function Approval() {
  const { t } = useTranslation()
  const holder = makeTestAccount('0x1', { currency: getCryptoCurrencyById('ethereum') })
  const token = makeTestTokenAccount(holder)
  const call = `095ea7b3${'0'.repeat(24)}9858effd232b4033e47d90003d41ec34ecaeda94${'f'.repeat(64)}`
  const props = {
    t,
    account: { ...holder, subAccounts: [token] },
    transaction: {
      ...draft,
      amount: zero,
      recipient: token.token.contractAddress,
      data: hexToBytes(call),
    },
    status: { ...status, estimatedFees: coins(0.002) },
  }
  return (
    <World>
      <Box width={460}>
        <SendSummaryStep {...(props as Partial<SendStepProps> as SendStepProps)} />
      </Box>
    </World>
  )
}

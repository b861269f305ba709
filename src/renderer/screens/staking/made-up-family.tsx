import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { setEnv } from '#core/env/env.ts'
import { createMockBridge } from '#core/mock-bridge/family-mock-bridge.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { StakingDialog } from './dialog/staking-dialog.tsx'
import type { StakingAnalytics, StakingStepProps } from './dialog/staking-flow.ts'
import { ClaimFields } from './fields/claim-fields.tsx'
import type { ValidatorChoice } from './fields/order-validators.ts'
import { PositionAmountFields } from './fields/position-amount-fields.tsx'
import type { PositionChoice } from './fields/position-select.tsx'
import { RedelegateFields } from './fields/redelegate-fields.tsx'
import { StakeAmountField } from './fields/stake-amount-field.tsx'
import { ValidatorField } from './fields/validator-field.tsx'

// A small family with staking dialogs, for tests and the gallery.

type Mode = 'stake' | 'unstake' | 'claim' | 'compound'
type MadeUpTransaction = TransactionCommon & {
  mode?: Mode
  valAddress?: string
  dstValAddress?: string
}
type StepProps = StakingStepProps<MadeUpTransaction>

/** The real family would bring its own screens. */
const family = 'made_up'
const currency = { ...getCryptoCurrencyById('near'), family }
const near = (amount: number) => new BigNumber(amount).shiftedBy(24)

export const account = makeTestAccount('owner.near', {
  currency,
  balance: near(120.5),
  spendableBalance: near(120.5),
})

/** For the gallery: a store in which the dialogs below are open. */
export function DialogWorld({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(openModal('MODAL_DELEGATE', undefined))
    return store
  })
  return <Provider store={store}>{children}</Provider>
}

/** All accounts of the currency run on a mock bridge from now on. */
export function registerMadeUpFamily(changes: Partial<AccountBridge> = {}): void {
  setEnv('MOCK', 'staking')
  registerCoinModules([
    {
      family,
      currencyIds: [currency.id],
      async loadMockBridge() {
        const mock = createMockBridge({ family, fee: 1e20 })
        return { ...mock, accountBridge: { ...mock.accountBridge, ...changes } }
      },
    } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
  ])
}

export const validators: ValidatorChoice[] = [
  { address: 'harbour.pool.near', name: 'Harbour', note: 'Commission 5 %', stake: near(2_100_000) },
  { address: 'nord.pool.near', name: 'Nord Stake', note: 'Commission 1 %', stake: near(9_800_000) },
  { address: 'full.pool.near', note: 'Takes no more', stake: near(12_000_000), disabled: true },
  ...Array.from({ length: 40 }, (_, index) => ({
    address: `small-${index + 1}.pool.near`,
    note: 'Commission 10 %',
    stake: near(90_000 - index * 1000),
  })),
]

export const positions: PositionChoice[] = [
  { id: 'nord.pool.near', name: 'Nord Stake', amount: near(12.5) },
  { id: 'harbour.pool.near', name: 'Harbour', amount: near(3.333) },
]

const analytics: StakingAnalytics = {
  action: 'staking',
  currency: 'near',
  closed: 'CloseModalStake',
  isStake: true,
  start: 'Staking Flow',
  result: 'Stake Flow',
}

const StakeStep = (props: StepProps & { preferred?: string }) => (
  <Box gap={24}>
    <ValidatorField
      account={props.account}
      validators={validators}
      preferred={props.preferred}
      error={props.status.errors.recipient}
      chosen={props.transaction.recipient}
      onChoose={({ address }) => props.patch({ recipient: address })}
    />
    <StakeAmountField {...props} />
  </Box>
)

const PreferringStep = (props: StepProps) => <StakeStep {...props} preferred="harbour.pool.near" />

export const StakeDialog = ({ hasPreferred = false }) => (
  <StakingDialog<MadeUpTransaction>
    name="MODAL_DELEGATE"
    account={account}
    analytics={analytics}
    texts="madeUp.stake"
    start={{ mode: 'stake' }}
    steps={[
      {
        id: 'validator',
        component: hasPreferred ? PreferringStep : StakeStep,
        fields: ['recipient', 'amount'],
      },
    ]}
  />
)

export const TakeBackDialog = () => (
  <StakingDialog<MadeUpTransaction>
    name="MODAL_DELEGATE"
    account={account}
    analytics={{ ...analytics, isStake: false }}
    texts="madeUp.takeBack"
    start={{ mode: 'unstake', recipient: 'nord.pool.near', amount: near(12.5) }}
    steps={[{ id: 'amount', component: TakeBackStep, fields: ['amount'] }]}
  />
)

const TakeBackStep = (props: StepProps) => (
  <PositionAmountFields
    {...props}
    positions={positions}
    chosen={props.transaction.recipient}
    toFields={({ id }, amount) => ({ recipient: id, amount })}
  />
)

export const MoveDialog = () => (
  <StakingDialog<MadeUpTransaction>
    name="MODAL_DELEGATE"
    account={account}
    analytics={{ ...analytics, isStake: false }}
    texts="ethereum.evmStaking.redelegation.flow"
    start={{ recipient: 'pool.near', valAddress: 'nord.pool.near', amount: near(12.5) }}
    steps={[{ id: 'validators', component: MoveStep, fields: ['amount', 'dstValAddress'] }]}
    hasCancel
  />
)

const MoveStep = (props: StepProps) => (
  <RedelegateFields
    {...props}
    positions={positions}
    offer={{ validators }}
    leave={({ id }, amount) => ({ valAddress: id, amount })}
  />
)

export const ClaimDialog = ({ amount = 12.5 }) => (
  <StakingDialog<MadeUpTransaction>
    name="MODAL_DELEGATE"
    account={account}
    analytics={{ ...analytics, isStake: false }}
    texts="cosmos.claimRewards.flow"
    start={{ mode: 'claim', recipient: 'nord.pool.near', amount: near(amount) }}
    steps={[{ id: 'claimRewards', component: ClaimStep }]}
  />
)

const ClaimStep = ({ account, transaction, patch }: StepProps) => (
  <ClaimFields
    account={account}
    positions={positions}
    chosen={transaction.recipient}
    onChoose={({ id, amount }) => patch({ recipient: id, amount })}
    modes={['claim', 'compound']}
    mode={transaction.mode ?? 'claim'}
    onChangeMode={mode => patch({ mode })}
  />
)

/** Opens on the device, which has nothing to sign: the account holds less. */
export const TooMuchDialog = () => (
  <StakingDialog<MadeUpTransaction>
    name="MODAL_DELEGATE"
    account={account}
    analytics={analytics}
    texts="madeUp.stake"
    start={{ recipient: 'nord.pool.near', amount: near(500) }}
    steps={[]}
  />
)

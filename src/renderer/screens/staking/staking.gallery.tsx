import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { Box } from '#design/older/layout/box.tsx'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { StakingStepProps } from './dialog/staking-flow.ts'
import { StakingResult } from './dialog/staking-result.tsx'
import { StakingResultFooter } from './dialog/staking-result-footer.tsx'
import { EarnRewardsInfo } from './earn-rewards-info.tsx'
import {
  account,
  ClaimDialog,
  registerMadeUpFamily,
  StakeDialog,
  TakeBackDialog,
  TooMuchDialog,
} from './made-up-family.tsx'
import { BalanceColumns } from './positions/balance-columns.tsx'
import { OperationVotes } from './positions/operation-votes.tsx'
import { PositionStatus } from './positions/position-status.tsx'
import { PositionsTable } from './positions/positions-table.tsx'

registerMadeUpFamily()
supplyFakeHost({ DeviceActionErrorScreen })

function World({ children }: { children: ReactNode }) {
  const [store] = useState(() => {
    const store = createStore()
    store.dispatch(openModal('MODAL_DELEGATE', undefined))
    return store
  })
  return <Provider store={store}>{children}</Provider>
}

export const AllValidators = () => (
  <World>
    <StakeDialog />
  </World>
)

export const PreferredValidator = () => (
  <World>
    <StakeDialog hasPreferred />
  </World>
)

export const TakeBack = () => (
  <World>
    <TakeBackDialog />
  </World>
)

export const Claim = () => (
  <World>
    <ClaimDialog />
  </World>
)

/** No field of the step shows what is wrong. */
export const ClaimTooMuch = () => (
  <World>
    <ClaimDialog amount={500} />
  </World>
)

export const NothingToSign = () => (
  <World>
    <TooMuchDialog />
  </World>
)

export const Info = () => (
  <World>
    <EarnRewardsInfo
      name="MODAL_DELEGATE"
      currency="near"
      description="Stake your NEAR with a validator and earn rewards for it."
      bullets={[
        'Your NEAR stays in your account',
        'You earn rewards every day',
        'It takes two to three days until you can use staked NEAR again',
      ]}
      warnings={['Choose a validator that you trust: it keeps a part of your rewards.']}
      link={{ url: 'https://example.com' }}
      onNext={() => {}}
    />
  </World>
)

const nothing = new BigNumber(0)
const ended = {
  t: translate,
  text: (end, values) => translate(`staking.${end}`, { ...values }),
  account,
  transaction: { family: 'near', recipient: 'nord.pool.near', amount: new BigNumber(12e23) },
  status: {
    errors: {},
    warnings: {},
    estimatedFees: nothing,
    amount: nothing,
    totalSpent: nothing,
  },
  analytics: { action: 'staking', currency: 'near', closed: '', result: '' },
  validatorName: 'Nord Stake',
  error: null,
  optimisticOperation: null,
  signed: true,
  closeModal() {},
} as Partial<StakingStepProps> as StakingStepProps

const named = (name: string) => Object.assign(new Error('The pool is closed'), { name })

export const Results = () => (
  <World>
    <div className="grid grid-cols-2 gap-24">
      {[
        { optimisticOperation: makeTestOperation(account.id) },
        { error: named('UserRefusedOnDevice'), signed: false },
        { error: named('TalisoAPI4xx') },
        { error: named('NetworkDown') },
      ].map((result, index) => (
        <Box key={index.toString()} p={4} gap={24} justifyContent="space-between">
          <StakingResult {...ended} {...result} />
          <StakingResultFooter {...ended} {...result} />
        </Box>
      ))}
    </div>
  </World>
)

export const Positions = () => (
  <World>
    <div className="flex flex-col gap-40">
      <BalanceColumns
        account={account}
        columns={[
          {
            label: translate('account.delegatedAssets'),
            tooltip: translate('account.delegatedTooltip'),
            value: new BigNumber(15.833).shiftedBy(24),
          },
          {
            label: translate('account.undelegating'),
            tooltip: translate('account.undelegatingTooltip', { timelockInDays: 3 }),
            value: nothing,
            isOptional: true,
          },
        ]}
      />
      <PositionsTable
        title="Staked"
        tooltip="What earns rewards at present"
        columns={['Validator', 'Status', 'Staked', 'On its way back', 'Available']}
        rows={[
          {
            key: 'nord',
            validator: { name: 'Nord Stake', onClick() {} },
            cells: [
              <PositionStatus key="status" status="active" tooltip="Earns rewards" />,
              '12.5 NEAR',
              '0 NEAR',
              '0 NEAR',
            ],
            actions: [
              { key: 'MODAL_DELEGATE', label: 'Unstake', onClick() {} },
              {
                key: 'MODAL_SEND',
                label: 'Withdraw',
                disabled: true,
                tooltip: 'There is nothing to withdraw yet',
                onClick() {},
              },
            ],
          },
          {
            key: 'long',
            validator: { name: 'a-pool-with-a-name-that-is-far-too-long.pool.near' },
            cells: [
              <PositionStatus key="status" status="waiting" tooltip="Available in two days" />,
              '0 NEAR',
              '3.333 NEAR',
              '0 NEAR',
            ],
          },
          {
            key: 'gone',
            validator: { name: 'Harbour' },
            cells: [
              <PositionStatus key="status" status="inactive" tooltip="Earns nothing" />,
              '0 NEAR',
              '0 NEAR',
              '1 NEAR',
            ],
          },
        ]}
      >
        <BaseButton size="sm" appearance="gray" icon={Plus}>
          Stake more
        </BaseButton>
      </PositionsTable>
      <Box width={440}>
        <OperationVotes
          account={account}
          votes={[
            { address: 'nord.pool.near', name: 'Nord Stake', votes: new BigNumber(125e23) },
            { address: 'harbour.pool.near', votes: '7' },
          ]}
        />
      </Box>
    </div>
  </World>
)

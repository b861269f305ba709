import { BigNumber } from '#core/amounts/big-number.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { Box } from '#design/older/layout/box.tsx'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { account, DialogWorld } from '../made-up-family.tsx'
import { BalanceColumns } from './balance-columns.tsx'
import { OperationVotes } from './operation-votes.tsx'
import { PositionStatus } from './position-status.tsx'
import { PositionsTable } from './positions-table.tsx'

supplyFakeHost()

export const Positions = () => (
  <DialogWorld>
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
            tooltip: translate('account.undelegatingTooltip', { count: 3 }),
            value: new BigNumber(0),
            isOptional: true,
          },
          {
            label: 'Bonded',
            tooltip: 'Too little to earn rewards',
            value: new BigNumber(0.25).shiftedBy(24),
            isWarning: true,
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
  </DialogWorld>
)

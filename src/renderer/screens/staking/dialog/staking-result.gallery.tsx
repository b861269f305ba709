import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { Box } from '#design/older/layout/box.tsx'
import { DeviceActionErrorScreen } from '#renderer/shell/device-action/screens/errors/device-action-error-screen.tsx'
import { translate } from '#renderer/shell/i18n/translations.ts'
import { account, DialogWorld } from '../made-up-family.tsx'
import type { StakingStepProps } from './staking-flow.ts'
import { StakingResult } from './staking-result.tsx'
import { StakingResultFooter } from './staking-result-footer.tsx'

supplyFakeHost({ DeviceActionErrorScreen })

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
  <DialogWorld>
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
  </DialogWorld>
)

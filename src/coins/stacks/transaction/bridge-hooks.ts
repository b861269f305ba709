import { toBigInt } from '#core/generic-bridge/integer-amounts.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { isValidNumCycles } from '../staking/cycles.ts'
import type { StacksTransaction } from '../transaction.ts'

export const stacksBridgeHooks: GenericBridgeHooks = {
  ...tokensByAddress('stacks'),
  modes: { extend: ['DELEGATE', 'none'], undelegate: ['UNDELEGATE', 'none'] },
  buildIntentData({ familySpecificData = {} }: StacksTransaction, { pendingOperations }) {
    const { numCycles, signerCalldata } = familySpecificData
    return {
      type: 'stacks-pox',
      isStakeChanging: pendingOperations.some(({ type }) => /^(UN)?DELEGATE$/.test(type)),
      ...(isValidNumCycles(numCycles) && { numCycles }),
      ...(typeof signerCalldata === 'string' && { signerCalldata }),
    }
  },
  describeOptimisticOperation(mode, { stakingPositions = [] }, transaction) {
    if (mode === 'send') return undefined
    const validatorAddress = transaction.valAddress ?? stakingPositions[0]?.delegate
    return {
      recipients: validatorAddress ? [validatorAddress] : [],
      extra: {
        validatorAddress,
        ...(mode === 'delegate' && { stakedAmount: transaction.amount.toFixed() }),
      },
    }
  },
  usesStakingPositions: true,
  accountIdFromPublicKey: true,
  // The estimate may keep it.
  feesOf: ({ fees }) =>
    fees ? { value: toBigInt(fees), parameters: { fee: toBigInt(fees) } } : undefined,
  // Older versions called operations as the contract's functions, left out their fees, and counted batch
  // payments twice.
  syncVersion: '2',
}

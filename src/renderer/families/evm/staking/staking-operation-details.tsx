import { useEffect, useState } from 'react'
import { readEvmConfig } from '#coins/evm/config.ts'
import {
  decodeRedelegation,
  decodeStakingOperation,
} from '#coins/evm/staking/reads/staking-reads.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { log } from '#core/log/log.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import {
  StakeRows,
  type StakeRowsProps,
} from '#renderer/screens/staking/positions/operation-stake.tsx'
import { CallDetails } from '../calls/call-details.tsx'

type Rows = Omit<StakeRowsProps, 'account'>

/** Which validators an operation was about. What contracts were called with says nothing to people. */
export default function EvmOperationDetails({
  operation,
  account,
}: {
  operation: Operation
  account: AccountLike
}) {
  const { contractPayload: _, ...extra } = (operation.extra ?? {}) as Record<string, unknown>
  const isStake = ['DELEGATE', 'UNDELEGATE', 'REDELEGATE'].includes(operation.type)
  return isStake && account.type === 'Account' ? (
    <StakingDetails operation={operation} account={account} />
  ) : (
    <>
      {account.type === 'Account' && <CallDetails operation={operation} account={account} />}
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}

function StakingDetails({ operation, account }: { operation: Operation; account: Account }) {
  const rows = useDecoded(operation, account.currency.id)
  return rows && <StakeRows account={account} {...rows} />
}

function useDecoded(operation: Operation, currencyId: string): Rows | undefined {
  const [rows, setRows] = useState<Rows>()
  useEffect(() => {
    let isLate = false
    setRows(undefined)
    decode(operation, currencyId)
      .then(found => isLate || setRows(found))
      .catch(error => log('coin-evm/staking', 'a past operation cannot be read', error))
    return () => {
      isLate = true
    }
  }, [operation, currencyId])
  return rows
}

/** Where the balance holds stakes, the value is the fee alone. */
const findStakedAmount = ({ extra, value, fee }: Operation): BigNumber =>
  extra.stakedAmount ? new BigNumber(extra.stakedAmount) : value.minus(fee)

async function decode(operation: Operation, currencyId: string): Promise<Rows | undefined> {
  const context = createCoinApiContext(currencyId)
  const config = await readEvmConfig(context)
  if (operation.type === 'REDELEGATE') {
    const move = decodeRedelegation(config, operation)
    return (
      move && {
        validators: {
          redelegatedFrom: move.srcValidatorAddress,
          redelegatedTo: move.dstValidatorAddress,
        },
        amount: ['redelegatedAmount', toBigNumber(move.amount)],
      }
    )
  }
  const isDelegation = operation.type === 'DELEGATE'
  const mode = isDelegation ? 'delegate' : 'undelegate'
  const stake = await decodeStakingOperation(config, operation, mode, context.logger)
  if (!stake) return undefined
  const { validatorAddress } = stake
  const amount = stake.amount === undefined ? undefined : toBigNumber(stake.amount)
  return isDelegation
    ? {
        validators: { delegatedTo: validatorAddress },
        amount: ['delegatedAmount', amount ?? findStakedAmount(operation)],
      }
    : {
        validators: { undelegatedFrom: validatorAddress },
        // A call that names shares says nothing of coins, and the operation's own value is the fee.
        ...(amount && { amount: ['undelegatedAmount', amount] }),
      }
}

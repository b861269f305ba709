import type { BigNumber } from '#core/amounts/big-number.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { Box } from '#design/older/layout/box.tsx'
import type { StakingStepProps } from '../dialog/staking-flow.ts'
import { PositionAmountFields } from './position-amount-fields.tsx'
import type { PositionChoice } from './position-select.tsx'
import { type ShownOffer, ValidatorField } from './validator-field.tsx'

type Moving = TransactionCommon & {
  valAddress?: string | undefined
  dstValAddress?: string | undefined
}

export type RedelegateFieldsProps<T extends Moving> = StakingStepProps<T> & {
  /** What may leave its validator. */
  positions: readonly PositionChoice[]
  offer: ShownOffer
  /** What the transaction takes over from the validator that the amount leaves. */
  leave(position: PositionChoice, amount: BigNumber): Partial<T>
}

/** From whom to whom a stake moves, and how much of it. */
export function RedelegateFields<T extends Moving>(props: RedelegateFieldsProps<T>) {
  const { account, transaction, status, text, patch, positions, offer, leave } = props
  const { valAddress, dstValAddress } = transaction
  const goTo = (address: string | undefined) => ({ dstValAddress: address }) as Partial<T>
  return (
    <Box gap={24}>
      <PositionAmountFields
        {...props}
        label={text('steps.validators.currentDelegation')}
        positions={positions}
        chosen={valAddress}
        isIncomplete={!dstValAddress}
        toFields={(position, amount) => ({
          ...leave(position, amount),
          ...(position.id === dstValAddress && goTo(undefined)),
        })}
      />
      <ValidatorField
        {...offer}
        account={account}
        validators={offer.validators.filter(({ address }) => address !== valAddress)}
        error={offer.error ?? status.errors.dstValAddress}
        chosen={dstValAddress}
        onChoose={({ address }) => patch(goTo(address))}
      />
    </Box>
  )
}

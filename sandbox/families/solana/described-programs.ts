import type { InstructionInfo } from './descriptors.ts'

type AccountPolicy = { signer: string; writable: string }

/** An instruction of a program that the device app cannot read by itself. */
export type DescribedInstruction = Omit<InstructionInfo, 'programId' | 'discriminator'> & {
  /** How the wallet reads its data. */
  typePool: string
  accountCount: number
}

/** By program and by the first bytes of the data. */
export const describedPrograms: Record<string, Record<string, DescribedInstruction>> = {
  // Pools that stake for many at once, and give a token for it.
  SPoo1Ku8WFXoNDMHPsrGSTSG1Y47rzgn41SLUNakuHy: {
    '0e': {
      title: 'Stake in a pool',
      fields: [
        { label: 'Amount', type: 'amount', offset: 1 },
        { label: 'Pool', type: 'account', account: 0 },
        { label: 'Paid by', type: 'account', account: 3 },
      ],
      // A byte and a number of eight bytes.
      typePool: '200201020104',
      accountCount: 10,
    },
  },
}

const either: AccountPolicy = { signer: 'EITHER', writable: 'EITHER' }

/** What the wallet needs to know beside the descriptor. */
export function toListFields({ fields, typePool, accountCount }: DescribedInstruction) {
  const accounts = fields.flatMap(field => (field.type === 'account' ? [field.account] : []))
  const mints = fields.flatMap(field => ('mint' in field && field.mint ? [field.mint] : []))
  const at = (index: number) => ({ source: 'ACCOUNT_PATH', account_index: index })
  return {
    idl_descriptor: { type_pool: typePool, root_type: 0 },
    mint_associations: mints.map(mint => ({ account_indices: [], token_value: at(mint) })),
    display_fields: accounts.map(account => ({
      value: at(account),
      format: 'ADDRESS',
      types: ['eoa'],
      sources: ['sns'],
    })),
    account_schema: {
      count_min: accountCount,
      count_max: accountCount,
      slots: [],
      remaining_policy: either,
    },
  }
}

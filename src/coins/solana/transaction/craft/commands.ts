import type { TokenProgram } from '../../node/programs.ts'
import type { TokenRecipientDescriptor } from '../../node/token-lookups.ts'
import type { TransferFeeInfo } from './token-transfer-fee.ts'

/** What a transaction does, with all that its instructions need. Amounts are in the smallest unit. */
export type SolanaCommand =
  | { kind: 'transfer'; sender: string; recipient: string; amount: bigint; memo?: string }
  | {
      kind: 'token.transfer'
      ownerAddress: string
      ownerAssociatedTokenAccountAddress: string
      recipientDescriptor: TokenRecipientDescriptor
      amount: bigint
      mintAddress: string
      mintDecimals: number
      memo?: string
      tokenProgram: TokenProgram
      transferFee?: TransferFeeInfo
    }
  | {
      kind: 'token.createATA'
      owner: string
      mint: string
      associatedTokenAccountAddress: string
      tokenProgram: TokenProgram
    }
  | {
      kind: 'token.approve'
      /** The owner's, for the token. */
      account: string
      mintAddress: string
      recipientDescriptor: TokenRecipientDescriptor
      owner: string
      amount: bigint
      decimals: number
      tokenProgram: TokenProgram
    }
  | { kind: 'token.revoke'; account: string; owner: string; tokenProgram: TokenProgram }
  | {
      kind: 'stake.createAccount'
      fromAccAddress: string
      stakeAccAddress: string
      seed: string
      amount: bigint
      stakeAccRentExemptAmount: bigint
      delegate: { voteAccAddress: string }
    }
  | {
      kind: 'stake.delegate'
      authorizedAccAddr: string
      stakeAccAddr: string
      voteAccAddr: string
    }
  | { kind: 'stake.undelegate'; authorizedAccAddr: string; stakeAccAddr: string }
  | {
      kind: 'stake.withdraw'
      authorizedAccAddr: string
      stakeAccAddr: string
      toAccAddr: string
      amount: bigint
    }
  | {
      kind: 'stake.split'
      authorizedAccAddr: string
      stakeAccAddr: string
      amount: bigint
      seed: string
      splitStakeAccAddr: string
      stakeAccRentExemptAmount: bigint
    }

export type SolanaCommandKind = SolanaCommand['kind']
export type CommandOf<Kind extends SolanaCommandKind> = Extract<SolanaCommand, { kind: Kind }>

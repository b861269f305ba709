import { numberToBytesLE } from '@noble/curves/utils.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { type Address, address, createNoopSigner, type Instruction } from '@solana/kit'
import {
  getCreateAccountWithSeedInstruction,
  getTransferSolInstruction,
} from '@solana-program/system'
import {
  getApproveCheckedInstruction,
  getCreateAssociatedTokenInstruction,
  getRevokeInstruction,
  getTransferCheckedInstruction,
} from '@solana-program/token'
import { assertUnreachable } from '../../errors.ts'
import { MEMO_PROGRAM_ADDRESS, STAKE_PROGRAM_ADDRESS } from '../../node/program-ids.ts'
import { getTokenProgramId } from '../../node/programs.ts'
import type { CommandOf, SolanaCommand } from './commands.ts'
import {
  deactivateStake,
  delegateStake,
  initializeStake,
  readonly,
  STAKE_ACCOUNT_SIZE,
  signer,
  splitStake,
  withdrawStake,
  writable,
} from './stake-instructions.ts'

/** What the chain runs for a command, in this order. */
export function buildInstructions(command: SolanaCommand): Instruction[] {
  switch (command.kind) {
    case 'transfer':
      return [
        getTransferSolInstruction({
          source: key(command.sender),
          destination: address(command.recipient),
          amount: command.amount,
        }),
        ...writeMemo(command.memo),
      ]
    case 'token.transfer':
      return buildTokenTransfer(command)
    case 'token.createATA':
      return [createTokenAccount(command.owner, command)]
    case 'token.approve':
      return [
        getApproveCheckedInstruction(
          {
            source: address(command.account),
            mint: address(command.mintAddress),
            delegate: address(command.recipientDescriptor.walletAddress),
            owner: key(command.owner),
            amount: command.amount,
            decimals: command.decimals,
          },
          programOf(command),
        ),
      ]
    case 'token.revoke':
      return [
        getRevokeInstruction(
          { source: address(command.account), owner: key(command.owner) },
          programOf(command),
        ),
      ]
    case 'stake.createAccount': {
      const { fromAccAddress, stakeAccAddress, amount, stakeAccRentExemptAmount } = command
      const [owner, stake] = [address(fromAccAddress), address(stakeAccAddress)]
      return [
        createStakeAccount(owner, stake, command.seed, amount + stakeAccRentExemptAmount),
        initializeStake(stake, owner),
        delegateStake(stake, address(command.delegate.voteAccAddress), owner),
      ]
    }
    case 'stake.delegate':
      return [delegateStake(...stakeOf(command, command.voteAccAddr))]
    case 'stake.undelegate':
      return [deactivateStake(address(command.stakeAccAddr), address(command.authorizedAccAddr))]
    case 'stake.withdraw':
      return [withdrawStake(...stakeOf(command, command.toAccAddr), command.amount)]
    case 'stake.split': {
      const { authorizedAccAddr, splitStakeAccAddr, seed, stakeAccRentExemptAmount } = command
      const [owner, part] = [address(authorizedAccAddr), address(splitStakeAccAddr)]
      return [
        createStakeAccount(owner, part, seed, stakeAccRentExemptAmount),
        splitStake(...stakeOf(command, splitStakeAccAddr), command.amount),
      ]
    }
    default:
      return assertUnreachable(command)
  }
}

/** The device signs later. */
const key = (owner: string) => createNoopSigner(address(owner))

const programOf = ({ tokenProgram }: { tokenProgram: string }) => ({
  programAddress: getTokenProgramId(tokenProgram),
})

const stakeOf = (
  { stakeAccAddr, authorizedAccAddr }: { stakeAccAddr: string; authorizedAccAddr: string },
  other: string,
): [Address, Address, Address] => [
  address(stakeAccAddr),
  address(other),
  address(authorizedAccAddr),
]

function writeMemo(memo: string | undefined): Instruction[] {
  return memo ? [{ programAddress: MEMO_PROGRAM_ADDRESS, data: utf8ToBytes(memo) }] : []
}

/** A recipient that asks for memos looks for one right before the transfer. */
function buildTokenTransfer(command: CommandOf<'token.transfer'>): Instruction[] {
  const { ownerAddress, mintAddress, recipientDescriptor, tokenProgram, memo } = command
  const { walletAddress, tokenAccAddress, shouldCreateAsAssociatedTokenAccount } =
    recipientDescriptor
  const account = {
    owner: walletAddress,
    mint: mintAddress,
    associatedTokenAccountAddress: tokenAccAddress,
    tokenProgram,
  }
  return [
    ...(shouldCreateAsAssociatedTokenAccount ? [createTokenAccount(ownerAddress, account)] : []),
    ...writeMemo(memo),
    transferToken(command),
  ]
}

function transferToken(command: CommandOf<'token.transfer'>): Instruction {
  const { transferFee, mintDecimals: decimals } = command
  const source = address(command.ownerAssociatedTokenAccountAddress)
  const mint = address(command.mintAddress)
  const destination = address(command.recipientDescriptor.tokenAccAddress)
  const { programAddress } = programOf(command)
  if (!transferFee) {
    const authority = key(command.ownerAddress)
    const { amount } = command
    return getTransferCheckedInstruction(
      { source, mint, destination, authority, amount, decimals },
      { programAddress },
    )
  }
  // The chain refuses the transfer if it comes to another fee.
  const { transferAmountIncludingFee: amount, transferFee: fee } = transferFee
  return {
    programAddress,
    accounts: [
      writable(source),
      readonly(mint),
      writable(destination),
      signer(address(command.ownerAddress)),
    ],
    data: concatBytes(
      Uint8Array.of(TRANSFER_FEE_EXTENSION, TRANSFER_CHECKED_WITH_FEE),
      numberToBytesLE(BigInt(amount), 8),
      Uint8Array.of(decimals),
      numberToBytesLE(BigInt(fee), 8),
    ),
  }
}

const TRANSFER_FEE_EXTENSION = 26
const TRANSFER_CHECKED_WITH_FEE = 1

function createTokenAccount(
  payer: string,
  account: Omit<CommandOf<'token.createATA'>, 'kind'>,
): Instruction {
  return getCreateAssociatedTokenInstruction({
    payer: key(payer),
    ata: address(account.associatedTokenAccountAddress),
    owner: address(account.owner),
    mint: address(account.mint),
    tokenProgram: getTokenProgramId(account.tokenProgram),
  })
}

function createStakeAccount(
  owner: Address,
  newAccount: Address,
  seed: string,
  amount: bigint,
): Instruction {
  return getCreateAccountWithSeedInstruction({
    payer: key(owner),
    newAccount,
    base: owner,
    seed,
    amount,
    space: STAKE_ACCOUNT_SIZE,
    programAddress: STAKE_PROGRAM_ADDRESS,
  })
}

import { getEnv } from '#core/env/env.ts'
import type { TokenProgram } from '../../node/programs.ts'
import type { CommandOf, SolanaCommand, SolanaCommandKind } from '../craft/commands.ts'

const PLACEHOLDER = getEnv('SOLANA_ESTIMATION_RECIPIENT')

const noTransferFee = {
  feePercent: 0,
  maxTransferFee: '0',
  transferFee: '0',
  feeBps: 0,
  transferAmountIncludingFee: '0',
  transferAmountExcludingFee: '0',
}

type Templates = {
  [Kind in SolanaCommandKind]: (
    sender: string,
    tokenProgram: TokenProgram,
    mint: string,
  ) => Omit<CommandOf<Kind>, 'kind'>
}

const recipientDescriptor = {
  walletAddress: PLACEHOLDER,
  tokenAccAddress: PLACEHOLDER,
  shouldCreateAsAssociatedTokenAccount: true,
  userInputType: 'sol',
} as const

const stakeOf = (sender: string) => ({ authorizedAccAddr: sender, stakeAccAddr: PLACEHOLDER })

const templates: Templates = {
  transfer: sender => ({ sender, recipient: PLACEHOLDER, amount: 0n }),
  'token.transfer': (ownerAddress, tokenProgram, mintAddress) => ({
    ownerAddress,
    ownerAssociatedTokenAccountAddress: PLACEHOLDER,
    recipientDescriptor,
    amount: 0n,
    mintAddress,
    mintDecimals: 0,
    tokenProgram,
    ...(tokenProgram === 'spl-token-2022' && { transferFee: noTransferFee }),
  }),
  'token.createATA': (owner, tokenProgram, mint) => ({
    owner,
    mint,
    associatedTokenAccountAddress: PLACEHOLDER,
    tokenProgram,
  }),
  'token.approve': (owner, tokenProgram, mintAddress) => ({
    account: PLACEHOLDER,
    mintAddress,
    recipientDescriptor,
    owner,
    amount: 0n,
    decimals: 0,
    tokenProgram,
  }),
  'token.revoke': (owner, tokenProgram) => ({ account: PLACEHOLDER, owner, tokenProgram }),
  'stake.createAccount': fromAccAddress => ({
    fromAccAddress,
    stakeAccAddress: PLACEHOLDER,
    seed: '',
    amount: 0n,
    stakeAccRentExemptAmount: 0n,
    delegate: { voteAccAddress: PLACEHOLDER },
  }),
  'stake.delegate': sender => ({ ...stakeOf(sender), voteAccAddr: PLACEHOLDER }),
  'stake.undelegate': stakeOf,
  'stake.withdraw': sender => ({ ...stakeOf(sender), toAccAddr: sender, amount: 0n }),
  'stake.split': sender => ({
    ...stakeOf(sender),
    amount: 0n,
    seed: '',
    splitStakeAccAddr: PLACEHOLDER,
    stakeAccRentExemptAmount: 0n,
  }),
}

export const isTemplateKind = (type: string): type is SolanaCommandKind =>
  Object.hasOwn(templates, type)

/** A transaction that costs as much as any other of its kind. */
export function buildFeeTemplate(
  kind: SolanaCommandKind,
  sender: string,
  program: TokenProgram = 'spl-token',
  mint: string = PLACEHOLDER,
): SolanaCommand {
  return { kind, ...templates[kind](sender, program, mint) } as SolanaCommand
}

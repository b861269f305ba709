import type { CoinApiContext } from '#core/model/coin-api.ts'
import { SolanaAddressIsTokenAccount } from '../../errors.ts'
import { getMemoValue, getMint, getStakeAccountSeed, type SolanaIntent } from '../../intent.ts'
import {
  findAssociatedTokenAddress,
  findStakeAddress,
  isValidSolanaAddress,
} from '../../node/programs.ts'
import { findMint, type MintAccount, resolveTokenRecipient } from '../../node/token-lookups.ts'
import { getStakeAccountRent, listStakeAccounts } from '../../staking/stake-accounts.ts'
import { getWithdrawableAmount } from '../../staking/stake-records.ts'
import { newStakeAccountSeed } from '../stake-seed.ts'
import type { SolanaCommand } from './commands.ts'
import { getTokenTransferFee } from './token-transfer-fee.ts'

type ChooseCommand = (context: CoinApiContext, intent: SolanaIntent) => Promise<SolanaCommand>

/** What the chain has to be told for an intent. Whatever is not listed sends something. */
export const chooseCommand: ChooseCommand = (context, intent) =>
  (chooseByType[intent.type] ?? chooseTransfer)(context, intent)

const chooseByType: Record<string, ChooseCommand> = {
  async 'stake.createAccount'(context, intent) {
    const { sender, recipient, amount, useAllAmount } = intent
    const seed = getStakeAccountSeed(intent) ?? newStakeAccountSeed()
    const [stakeAccAddress, rent] = await Promise.all([
      findStakeAddress(sender, seed),
      getStakeAccountRent(context),
    ])
    const rest = amount > rent ? amount - rent : 0n
    return {
      kind: 'stake.createAccount',
      fromAccAddress: sender,
      stakeAccAddress,
      seed,
      amount: useAllAmount ? rest : amount,
      stakeAccRentExemptAmount: rent,
      delegate: { voteAccAddress: recipient },
    }
  },

  async 'stake.delegate'(_context, intent) {
    const stakeAccAddr = getMemoValue(intent)
    if (!stakeAccAddr) {
      throw new Error('stake.delegate requires a stake account address (via the memo)')
    }
    const voteAccAddr = intent.valAddress ?? intent.recipient
    return {
      kind: 'stake.delegate',
      authorizedAccAddr: intent.sender,
      stakeAccAddr,
      voteAccAddr,
    }
  },

  'stake.undelegate': async (_context, { sender, recipient }) => ({
    kind: 'stake.undelegate',
    authorizedAccAddr: sender,
    stakeAccAddr: recipient,
  }),

  async 'stake.withdraw'(context, { sender, recipient }) {
    const accounts = await listStakeAccounts(context, sender)
    const account = accounts.find(({ address }) => address === recipient)
    if (!account) throw new Error(`No stake account ${recipient} to withdraw from`)
    const amount = getWithdrawableAmount(account)
    if (amount === 0n) throw new Error(`Stake account ${recipient} has nothing to withdraw`)
    return {
      kind: 'stake.withdraw',
      authorizedAccAddr: sender,
      stakeAccAddr: recipient,
      toAccAddr: sender,
      amount,
    }
  },

  async 'stake.split'(context, intent) {
    const { sender, recipient, amount } = intent
    const stakeAccAddr = getMemoValue(intent) ?? recipient
    if (!stakeAccAddr) throw new Error('stake.split requires a stake account address')
    const seed = getStakeAccountSeed(intent) ?? newStakeAccountSeed()
    const [splitStakeAccAddr, stakeAccRentExemptAmount] = await Promise.all([
      findStakeAddress(sender, seed),
      getStakeAccountRent(context),
    ])
    return {
      kind: 'stake.split',
      authorizedAccAddr: sender,
      stakeAccAddr,
      amount,
      seed,
      splitStakeAccAddr,
      stakeAccRentExemptAmount,
    }
  },

  async 'token.createATA'(context, intent) {
    const { mint, program: tokenProgram, account } = await findOwnToken(context, intent)
    return {
      kind: 'token.createATA',
      owner: intent.sender,
      mint,
      associatedTokenAccountAddress: account,
      tokenProgram,
    }
  },

  async 'token.approve'(context, intent) {
    const { mint, program, account, decimals } = await findOwnToken(context, intent)
    const spender = await resolveTokenRecipient(context, intent.recipient, mint, program)
    // Only the node says whose a token account is, and whoever it names could take the tokens.
    const ofSpender = await findAssociatedTokenAddress(spender.walletAddress, mint, program)
    if (ofSpender !== spender.tokenAccAddress) throw new SolanaAddressIsTokenAccount()
    return {
      kind: 'token.approve',
      account,
      mintAddress: mint,
      recipientDescriptor: spender,
      owner: intent.sender,
      amount: intent.amount,
      decimals,
      tokenProgram: program,
    }
  },

  async 'token.revoke'(context, intent) {
    const { program: tokenProgram, account } = await findOwnToken(context, intent)
    return { kind: 'token.revoke', account, owner: intent.sender, tokenProgram }
  },
}

async function chooseTransfer(
  context: CoinApiContext,
  intent: SolanaIntent,
): Promise<SolanaCommand> {
  const { intentType, sender, recipient, amount, useAllAmount } = intent
  if (intentType !== 'transaction') throw new Error(`Unsupported intent type: ${intentType}`)
  if (!isValidSolanaAddress(recipient)) throw new Error('Invalid recipient address')
  const text = getMemoValue(intent)
  const memo = text ? { memo: text } : {}
  if (!getMint(intent)) return { kind: 'transfer', sender, recipient, amount, ...memo }

  const { mint, program, account, ...mintAccount } = await findOwnToken(context, intent)
  const [recipientDescriptor, transferFee] = await Promise.all([
    resolveTokenRecipient(context, recipient, mint, program),
    getTokenTransferFee(context, { program, ...mintAccount }, { amount, useAllAmount }),
  ])
  return {
    kind: 'token.transfer',
    ownerAddress: sender,
    ownerAssociatedTokenAccountAddress: account,
    recipientDescriptor,
    amount,
    mintAddress: mint,
    mintDecimals: mintAccount.decimals,
    ...memo,
    tokenProgram: program,
    ...(transferFee && { transferFee }),
  }
}

/** The token that the intent is about, and where the sender keeps it. */
async function findOwnToken(
  context: CoinApiContext,
  intent: SolanaIntent,
): Promise<MintAccount & { mint: string; account: string }> {
  const mint = getMint(intent)
  if (!mint) throw new Error(`${intent.type} requires a token asset`)
  const mintAccount = await findMint(context, mint)
  if (!mintAccount) throw new Error(`Cannot resolve mint account for ${mint}`)
  const account = await findAssociatedTokenAddress(intent.sender, mint, mintAccount.program)
  return { ...mintAccount, mint, account }
}

import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { DEFAULT_SOLANA_FEE } from '../default-fee.ts'
import {
  getMint,
  getRawTransaction,
  getStakeAccountSeed,
  isStakingIntentOrStakeType,
  type SolanaIntent,
} from '../intent.ts'
import { getFeeForMessage, getLatestBlockhash } from '../node/ask-node.ts'
import {
  findAssociatedTokenAddress,
  findStakeAddress,
  isTokenProgram,
  isValidSolanaAddress,
} from '../node/programs.ts'
import {
  findMint,
  type MintAccount,
  resolveTokenRecipient,
  type TokenRecipientInputType,
} from '../node/token-lookups.ts'
import { getStakeAccountRent } from '../staking/stake-accounts.ts'
import { getStakingReserve } from '../staking/staking-reserve.ts'
import { hasRealSignature, readTransaction, writeMessage } from './combine.ts'
import type { SolanaCommandKind } from './craft/commands.ts'
import { getTokenAccountRent } from './craft/token-account-size.ts'
import { getTokenTransferFee, type TransferFeeInfo } from './craft/token-transfer-fee.ts'
import { refreshBlockhash } from './craft-transaction.ts'
import { isTemplateKind } from './fees/fee-template.ts'
import { estimateTemplateFee } from './fees/template-fee.ts'

/** What the screens and the signer learn beside the fee. */
export type SolanaFeeParameters = {
  ownerTokenAccount?: string
  stakeAccountRent?: bigint
  /** Lamports to leave in the account. */
  reserve?: bigint
  stakeAccountAddress?: string
  transferFee?: TransferFeeInfo
  recipientTokenAccount?: string
  recipientWalletAddress?: string
  userInputType?: TokenRecipientInputType
}

export async function estimateFees(context: CoinApiContext, intent: SolanaIntent): Promise<Fees> {
  const raw = getRawTransaction(intent)
  if (raw) return { value: await estimateRawFee(context, raw) }
  const kind = classify(intent)
  const address = getMint(intent)
  const mint = address ? await findMint(context, address) : undefined
  const { type } = intent.asset
  const program = mint?.program ?? (isTokenProgram(type) ? type : undefined)
  const fee = await estimateTemplateFee(context, {
    sender: intent.sender,
    kind,
    ...(address && { mint: address, program: program ?? 'spl-token' }),
  })
  const extras = await describe(context, intent, kind, mint)
  const { rent = 0n, reserve, ...rest } = extras
  const parameters: SolanaFeeParameters = {
    ...rest,
    ...(reserve !== undefined && { reserve: fee + reserve }),
  }
  const hasParameters = Object.keys(parameters).length > 0 || kind === 'stake.split'
  return { value: fee + rent, ...(hasParameters && { parameters }) }
}

async function estimateRawFee(context: CoinApiContext, raw: Uint8Array): Promise<bigint> {
  const given = readTransaction(raw)
  const transaction = hasRealSignature(given)
    ? given
    : refreshBlockhash(given, await getLatestBlockhash(context))
  return (await getFeeForMessage(context, writeMessage(transaction))) ?? DEFAULT_SOLANA_FEE
}

function classify(intent: SolanaIntent): SolanaCommandKind {
  const { type } = intent
  const isNamed = isStakingIntentOrStakeType(intent) || type.startsWith('token.')
  if (isNamed && isTemplateKind(type)) return type
  return getMint(intent) ? 'token.transfer' : 'transfer'
}

type Extras = SolanaFeeParameters & {
  /** Of an account that the transaction opens for a token. */
  rent?: bigint
}

async function describe(
  context: CoinApiContext,
  intent: SolanaIntent,
  kind: SolanaCommandKind,
  mint: MintAccount | undefined,
): Promise<Extras> {
  switch (kind) {
    case 'token.createATA':
    case 'token.approve':
    case 'token.revoke':
      return mint ? describeOwnAccount(context, intent, kind, mint) : {}
    case 'stake.createAccount':
    case 'stake.split':
      return describeNewStake(context, intent, kind)
    default:
      return mint ? describeTokenTransfer(context, intent, mint) : {}
  }
}

async function describeOwnAccount(
  context: CoinApiContext,
  intent: SolanaIntent,
  kind: SolanaCommandKind,
  mint: MintAccount,
): Promise<Extras> {
  const [ownerTokenAccount, rent] = await Promise.all([
    findAssociatedTokenAddress(intent.sender, getMint(intent) ?? '', mint.program),
    kind === 'token.createATA' ? getTokenAccountRent(context, mint) : 0n,
  ])
  return { ownerTokenAccount, rent }
}

async function describeNewStake(
  context: CoinApiContext,
  intent: SolanaIntent,
  kind: SolanaCommandKind,
): Promise<Extras> {
  const seed = getStakeAccountSeed(intent)
  const [stakeAccountAddress, stakeAccountRent] = await Promise.all([
    seed ? findStakeAddress(intent.sender, seed) : undefined,
    kind === 'stake.createAccount' ? getStakeAccountRent(context) : undefined,
  ])
  return {
    ...(stakeAccountAddress && { stakeAccountAddress }),
    ...(stakeAccountRent !== undefined && { stakeAccountRent, reserve: getStakingReserve(1) }),
  }
}

async function describeTokenTransfer(
  context: CoinApiContext,
  intent: SolanaIntent,
  mint: MintAccount,
): Promise<Extras> {
  const [transferFee, recipient] = await Promise.all([
    getTokenTransferFee(context, mint, intent),
    findTokenRecipient(context, intent, mint),
  ])
  const shared = transferFee ? { transferFee } : {}
  if (!recipient) return shared
  const { userInputType, walletAddress, tokenAccAddress } = recipient
  if (!recipient.shouldCreateAsAssociatedTokenAccount) {
    return { ...shared, recipientTokenAccount: tokenAccAddress, userInputType }
  }
  const rent = await getTokenAccountRent(context, mint)
  return { ...shared, recipientWalletAddress: walletAddress, userInputType, rent }
}

async function findTokenRecipient(
  context: CoinApiContext,
  { recipient, asset }: SolanaIntent,
  { program }: MintAccount,
) {
  if (!isValidSolanaAddress(recipient)) return undefined
  try {
    return await resolveTokenRecipient(context, recipient, asset.assetReference ?? '', program)
  } catch (error) {
    // The user has yet to name another one, and learns why from the validation.
    const isUnfit = isErrorNamed(error, 'SolanaTokenAccountMintMismatch', 'SolanaAddressOffCurve')
    if (isUnfit) return undefined
    throw error
  }
}

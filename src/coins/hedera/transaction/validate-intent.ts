import {
  AlreadyDone,
  ClaimRewardsFeesWarning,
  InvalidAddressBecauseDestinationIsAlsoSource,
} from '#core/errors/coin-errors.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import {
  checkIntent,
  findRecipientError,
  keepFound,
  type Problems,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { isProblem, readRecipient, toEvmAddress, toPlainAddress } from '../address.ts'
import { CALL_MEMO_MAX_LENGTH, HEDERA_MEMO_MAX_LENGTH, type HederaConfig } from '../config.ts'
import {
  HederaEvmAddressRequired,
  HederaInsufficientFundsForAssociation,
  HederaInvalidStakingNodeIdError,
  HederaMemoExceededSizeError,
  HederaNoStakingRewardsError,
  HederaRecipientBarred,
  HederaRecipientEvmAddressVerificationRequired,
  HederaRecipientInvalidChecksum,
  HederaRecipientMustSign,
  HederaRecipientNotFound,
  HederaRecipientTokenAssociationRequired,
  HederaRecipientTokenAssociationUnverified,
  HederaRedundantStakingNodeIdError,
  HederaTokenAcceptedAlready,
  HederaTokenRequired,
  HederaTokenTakesFees,
  HederaTransferWillFail,
} from '../errors.ts'
import {
  type AccountRecord,
  fetchAccount,
  fetchRecentAccount,
  findHolding,
  isBarred,
} from '../node/accounts.ts'
import { fetchNodes } from '../node/consensus-nodes.ts'
import { fetchExchangeRate } from '../node/prices.ts'
import { computeIssuerFees, fetchRecentToken, type IssuerFees } from '../node/tokens.ts'
import { getMemo } from './craft-transaction.ts'

type Verdict = { errors?: Problems; warnings?: Problems; balances?: Balance[] }

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const verdict = await check(context, intent, balances, customFees)
  const status = checkIntent(intent, verdict.balances ?? balances, customFees, {
    ...verdict.errors,
    transaction: findMemoError(intent),
  })
  return { ...status, warnings: { ...keepFound(verdict.warnings ?? {}), ...status.warnings } }
}

function findMemoError(intent: Intent): Error | undefined {
  const maxLength = intent.asset.type === 'erc20' ? CALL_MEMO_MAX_LENGTH : HEDERA_MEMO_MAX_LENGTH
  const { length } = new TextEncoder().encode(getMemo(intent))
  return length > maxLength ? new HederaMemoExceededSizeError(undefined, { maxLength }) : undefined
}

function check(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  fees: Fees | undefined,
): Promise<Verdict> {
  switch (intent.type) {
    case 'tokenAssociate':
      return checkAssociation(context, intent, balances)
    case 'delegate':
    case 'redelegate':
      return checkStake(intent)
    case 'claimReward':
      return checkClaim(intent, fees)
    case 'undelegate':
      return checkEnd(intent)
    default:
      return checkPayment(intent, balances)
  }
}

/** By the rate that the network charges by: a price from a market may be missing. */
async function checkAssociation(
  context: CoinApiContext,
  { asset, sender }: Intent,
  balances: Balance[],
): Promise<Verdict> {
  if (!asset.assetReference) return { errors: { asset: new HederaTokenRequired() } }
  // The user may have hidden it. Without an answer, here and below, the network decides.
  const holding = await ifTold(findHolding(sender, asset.assetReference))
  if (holding) return { errors: { asset: new HederaTokenAcceptedAlready() } }
  const { tokenAssociationMinUsd }: HederaConfig = await context.config()
  const rate = await ifTold(fetchExchangeRate())
  if (!rate) return {}
  const { cent_equivalent, hbar_equivalent } = rate
  const { coins } = readFunds({ asset }, balances)
  const worth = ((Number(coins) / 1e8) * cent_equivalent) / hbar_equivalent / 100
  const fields = { requiredWorthInUSD: tokenAssociationMinUsd }
  const isShort = worth < tokenAssociationMinUsd
  const error = isShort ? new HederaInsufficientFundsForAssociation(undefined, fields) : undefined
  return { errors: { amount: error } }
}

async function checkStake({ sender, valId }: Intent): Promise<Verdict> {
  if (!valId) {
    const error = new HederaInvalidStakingNodeIdError('Validator must be set')
    return { errors: { missingStakingNodeId: error } }
  }
  const [nodes, account] = await Promise.all([fetchNodes(), fetchAccount(sender)])
  const isKnown = nodes.some(({ node_id }) => String(node_id) === valId)
  const isRedundant = String(account?.staked_node_id) === valId
  const error = isKnown ? undefined : new HederaInvalidStakingNodeIdError()
  return {
    errors: { stakingNodeId: isRedundant ? new HederaRedundantStakingNodeIdError() : error },
  }
}

async function checkEnd({ sender }: Intent): Promise<Verdict> {
  const { staked_node_id: node, staked_account_id: other } =
    (await ifTold(fetchAccount(sender))) ?? {}
  const isEnded = !other && (node === null || (node !== undefined && node < 0))
  return { errors: { stakingNodeId: isEnded ? new AlreadyDone() : undefined } }
}

async function checkClaim({ sender }: Intent, fees: Fees | undefined): Promise<Verdict> {
  const reward = BigInt((await fetchAccount(sender))?.pending_reward ?? 0)
  if (reward <= 0n) return { errors: { noRewardsToClaim: new HederaNoStakingRewardsError() } }
  const isLoss = fees && fees.value > reward
  return { warnings: { claimRewardsFee: isLoss ? new ClaimRewardsFeesWarning() : undefined } }
}

async function checkPayment(intent: Intent, balances: Balance[]): Promise<Verdict> {
  const { asset, recipient } = intent
  const read = readRecipient(recipient)
  const problem = findRecipientError(
    { ...intent, recipient: toPlainAddress(recipient) },
    !isProblem(read),
  )
  const wrong = read === 'checksum' ? new HederaRecipientInvalidChecksum() : problem
  const token = asset.type === 'hts' ? await checkIssuerFees(intent, balances) : {}
  if (wrong) return { ...token, errors: { recipient: wrong } }

  const account = await fetchRecentAccount(recipient)
  const errors = { recipient: findAccountError(intent, account) }
  if (errors.recipient) return { ...token, errors }
  const warnings =
    asset.type === 'erc20'
      ? { recipient: new HederaRecipientEvmAddressVerificationRequired() }
      : asset.type === 'hts' && account
        ? await checkAcceptance(account, asset.assetReference ?? '')
        : {}
  // Dialogs show the first one only. That the recipient may not get it stands with the recipient, too.
  return { ...token, errors, warnings: { ...token.warnings, ...warnings } }
}

/**
 * An address that nobody has yet gets an account with its first payment. A number does not, nor do the
 * addresses that begin with many zeros, which stand for one.
 */
function findAccountError(
  { recipient, sender, asset }: Intent,
  account: AccountRecord | undefined,
): Error | undefined {
  const isNew = !account && /^0x(?!0{24})/i.test(recipient)
  if (isNew) return undefined
  if (!account || account.deleted) return new HederaRecipientNotFound()
  if (account.account === sender) return new InvalidAddressBecauseDestinationIsAlsoSource()
  if (asset.type !== 'erc20') {
    return account.receiver_sig_required ? new HederaRecipientMustSign() : undefined
  }
  // What a node says of it is not enough: the device cannot tell whose the address is.
  const isKnown = account.evm_address?.toLowerCase() === toEvmAddress(recipient)
  return isKnown ? undefined : new HederaEvmAddressRequired()
}

async function checkAcceptance(account: AccountRecord, token: string): Promise<Problems> {
  const { max_automatic_token_associations: free } = account
  try {
    const holding = await findHolding(account.account, token)
    if (holding) return isBarred(holding) ? { recipient: new HederaRecipientBarred() } : {}
  } catch {
    return { recipient: new HederaRecipientTokenAssociationUnverified() }
  }
  // It accepts whatever comes.
  if (free === -1) return {}
  const Warning = free === 0 ? HederaTransferWillFail : HederaRecipientTokenAssociationRequired
  return { recipient: new Warning() }
}

/** What the issuer takes of the token itself cannot be sent. */
async function checkIssuerFees(intent: Intent, balances: Balance[]): Promise<Verdict> {
  const { asset, sender, amount, useAllAmount } = intent
  const token = await fetchRecentToken(asset.assetReference ?? '')
  const { held } = readFunds(intent, balances)
  const fees = computeIssuerFees(token, sender, useAllAmount ? held : amount)
  const isOwn = (balance: Balance) => balance.asset.assetReference === asset.assetReference
  const text = await describeFees(intent, fees)
  return {
    balances: balances.map(balance =>
      isOwn(balance) ? { ...balance, value: positive(balance.value - fees.ownToken) } : balance,
    ),
    warnings: { tokenFees: text ? new HederaTokenTakesFees(undefined, { fees: text }) : undefined },
  }
}

const HBAR = { name: 'HBAR', code: 'HBAR', magnitude: 8 }

async function describeFees({ asset }: Intent, fees: IssuerFees): Promise<string> {
  const others = await Promise.all(
    [...fees.others].map(async ([id, amount]) => {
      const { symbol, decimals } = await fetchRecentToken(id)
      const unit = { name: symbol, code: symbol, magnitude: Number(decimals) }
      return writeAssetAmount({ unit }, amount)
    }),
  )
  return [
    ...(fees.coins > 0n ? [writeAssetAmount({ unit: HBAR }, fees.coins)] : []),
    ...(fees.ownToken > 0n ? [writeAssetAmount(asset, fees.ownToken)] : []),
    ...others,
  ].join(', ')
}

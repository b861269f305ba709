import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { toError } from '#core/errors/typed-error.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import {
  SolanaAddressIsTokenAccount,
  SolanaAddressOffCurve,
  SolanaFeeBalanceTooLow,
  SolanaRecipientIsSenderTokenAccount,
  SolanaRecipientMemoIsRequired,
  SolanaTokenAccountFrozen,
  SolanaTokenAccountMintMismatch,
  SolanaTokenAccountMissing,
  SolanaTokenAccountWillBeCreated,
  SolanaTokenNonTransferable,
} from '../../errors.ts'
import { getMemoValue, getMint } from '../../intent.ts'
import { getAccount } from '../../node/ask-node.ts'
import { findAssociatedTokenAddress, isOnCurveAddress } from '../../node/programs.ts'
import {
  findExtension,
  findTokenAccount,
  type MintAccount,
  type TokenHolding,
  type TokenRecipientDescriptor,
} from '../../node/token-lookups.ts'
import { type Examination, getNativeSpendable } from './findings.ts'

/** What can keep a token from reaching its recipient. */
export async function checkTokenTransfer(
  examination: Examination,
  mint: MintAccount,
): Promise<void> {
  const { context, intent, errors, warnings } = examination
  if (findExtension(mint, 'nonTransferable')) {
    errors.amount = new SolanaTokenNonTransferable()
    return
  }
  const address = getMint(intent) ?? ''
  const source = await findAssociatedTokenAddress(intent.sender, address, mint.program)
  if (intent.recipient === source) {
    errors.recipient = new SolanaRecipientIsSenderTokenAccount()
    return
  }
  const [holding, recipient] = await Promise.all([
    ifTold(findTokenAccount(context, source)),
    resolveTokenRecipientForValidation(intent.recipient, address, mint.program, context),
  ])
  const stateError = findStateError(holding)
  if (stateError) {
    errors.amount = stateError
    return
  }
  if (recipient instanceof Error) {
    errors.recipient = recipient
    return
  }
  if (asksForMemo(recipient.recipientAccInfo) && !getMemoValue(intent)) {
    errors.memo = errors.transaction = new SolanaRecipientMemoIsRequired()
  }
  if (recipient.descriptor.shouldCreateAsAssociatedTokenAccount) {
    warnings.recipient = new SolanaTokenAccountWillBeCreated()
  }
  checkCoinsForFee(examination)
}

function checkCoinsForFee(examination: Examination): void {
  const { context, errors, fees } = examination
  const spendable = getNativeSpendable(examination)
  if (spendable >= fees && spendable > 0n) return
  const { name, ticker, units } = getCryptoCurrencyById(context.currencyId)
  errors.gasPrice = new SolanaFeeBalanceTooLow(undefined, {
    fees: writeAssetAmount({ unit: units[0] }, fees),
    ticker,
    cryptoName: name,
    links: ['talisokova://buy?'],
  })
}

const findStateError = (holding: TokenHolding | undefined): Error | undefined =>
  holding?.state === 'frozen' ? new SolanaTokenAccountFrozen() : undefined

const asksForMemo = (holding: TokenHolding | undefined): boolean =>
  !!holding &&
  !!findExtension<{ requireIncomingTransferMemos?: boolean }>(holding, 'memoTransfer')
    ?.requireIncomingTransferMemos

type FoundRecipient = {
  descriptor: TokenRecipientDescriptor
  /** The account that will hold the tokens, if it is there. */
  recipientAccInfo?: TokenHolding
}

export async function resolveTokenRecipientForValidation(
  recipient: string,
  mint: string,
  program: string,
  context: CoinApiContext,
): Promise<FoundRecipient | Error> {
  const typed = await ifTold(findTokenAccount(context, recipient))
  if (typed) {
    if (typed.mint !== mint) return new SolanaTokenAccountMintMismatch()
    const descriptor: TokenRecipientDescriptor = {
      walletAddress: typed.owner,
      tokenAccAddress: recipient,
      shouldCreateAsAssociatedTokenAccount: false,
      userInputType: 'ata',
    }
    return findStateError(typed) ?? { descriptor, recipientAccInfo: typed }
  }
  if (!isOnCurveAddress(recipient)) return new SolanaAddressOffCurve()
  const tokenAccAddress = await findAssociatedTokenAddress(recipient, mint, program)
  const descriptor = { walletAddress: recipient, tokenAccAddress, userInputType: 'sol' } as const
  try {
    if (!(await getAccount(context, tokenAccAddress))?.lamports) {
      return { descriptor: { ...descriptor, shouldCreateAsAssociatedTokenAccount: true } }
    }
    const found = await findTokenAccount(context, tokenAccAddress)
    if (!found) return new SolanaTokenAccountMissing()
    return (
      findStateError(found) ?? {
        descriptor: { ...descriptor, shouldCreateAsAssociatedTokenAccount: false },
        recipientAccInfo: found,
      }
    )
  } catch (thrown) {
    return toError(thrown)
  }
}

/** For the account's own token account: opening it, and letting others spend from it. */
export async function checkTokenOperation(
  examination: Examination,
  mint: MintAccount,
): Promise<void> {
  const { context, intent, errors } = examination
  const { type, sender, recipient } = intent
  const address = getMint(intent) ?? ''
  const own = await findAssociatedTokenAddress(sender, address, mint.program)
  const holding = await findTokenAccount(context, own)
  const isOpening = type === 'token.createATA'
  if (isOpening === !!holding) {
    errors.amount = isOpening ? new SolanaAddressIsTokenAccount() : new SolanaTokenAccountMissing()
    return
  }
  checkCoinsForFee(examination)
  const stateError = findStateError(holding)
  if (stateError) errors.amount = stateError
  if (type !== 'token.approve' || errors.recipient) return
  if (recipient === own) {
    errors.recipient = new SolanaRecipientIsSenderTokenAccount()
    return
  }
  const found = await resolveTokenRecipientForValidation(recipient, address, mint.program, context)
  if (found instanceof Error) errors.recipient = found
}

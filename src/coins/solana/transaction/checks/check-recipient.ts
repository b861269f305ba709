import {
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import {
  SolanaAddressIsTokenAccount,
  SolanaAddressOffCurve,
  SolanaRecipientIsTokenAccount,
  SolanaRecipientNotFunded,
  SolanaRecipientUnsupportedAccount,
} from '../../errors.ts'
import { getAccount, type ParsedAccount } from '../../node/ask-node.ts'
import { isOnCurveAddress, isTokenProgram, isValidSolanaAddress } from '../../node/programs.ts'
import type { Examination } from './findings.ts'

export async function checkRecipient(
  { context, intent, errors, warnings }: Examination,
  { currencyName, allowATA }: { currencyName: string; allowATA: boolean },
): Promise<void> {
  const { sender, recipient } = intent
  const error = findAddressError(sender, recipient, currencyName)
  if (error) {
    errors.recipient = error
    return
  }
  const isOnCurve = isOnCurveAddress(recipient)
  const kind = await getAccount(context, recipient).then(getKind, () => 'unknown')
  const canTakeTokens = kind === 'token account' && allowATA && !isOnCurve
  // Many screens show the first one only.
  if (canTakeTokens) warnings.recipient = new SolanaRecipientIsTokenAccount()
  if (!isOnCurve) warnings.recipientOffCurve = new SolanaAddressOffCurve()
  if (kind === 'nothing') warnings.recipient = new SolanaRecipientNotFunded()
  if (kind === 'token account' && !canTakeTokens) {
    errors.recipient = new SolanaAddressIsTokenAccount()
  }
  if (kind === 'other') errors.recipient = new SolanaRecipientUnsupportedAccount()
}

function findAddressError(sender: string, recipient: string, currencyName: string) {
  if (!recipient) return new RecipientRequired()
  if (recipient === sender) return new InvalidAddressBecauseDestinationIsAlsoSource()
  return isValidSolanaAddress(recipient)
    ? undefined
    : new InvalidAddress(undefined, { currencyName })
}

/** Nobody could spend what programs, tokens, stakes and validators are sent. */
function getKind(account: ParsedAccount | undefined) {
  if (!account?.lamports) return 'nothing'
  const { executable, data } = account
  if (executable) return 'other'
  if (Array.isArray(data)) return 'wallet'
  const { program, parsed } = data
  if (isTokenProgram(program)) return parsed.type === 'account' ? 'token account' : 'other'
  return ['stake', 'vote'].includes(program) ? 'other' : 'wallet'
}

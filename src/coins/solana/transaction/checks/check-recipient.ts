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
  if (!isOnCurve) warnings.recipientOffCurve = new SolanaAddressOffCurve()
  const account = await getAccount(context, recipient).catch(() => 'unknown' as const)
  if (account === 'unknown') return
  if (!account?.lamports) {
    warnings.recipient = new SolanaRecipientNotFunded()
    return
  }
  const kind = getKind(account)
  if (kind === 'token account') {
    if (allowATA && !isOnCurve) warnings.recipient = new SolanaRecipientIsTokenAccount()
    else errors.recipient = new SolanaAddressIsTokenAccount()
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
function getKind({ executable, data }: ParsedAccount): 'wallet' | 'token account' | 'other' {
  if (executable) return 'other'
  if (Array.isArray(data)) return 'wallet'
  const { program, parsed } = data
  if (isTokenProgram(program)) return parsed.type === 'account' ? 'token account' : 'other'
  return ['stake', 'vote'].includes(program) ? 'other' : 'wallet'
}

import { coerce, lt } from 'semver'
import { BigNumber } from '#core/amounts/big-number.ts'
import { QuoteErrorCode, QuoteFailureCode } from '../types/quote-codes.ts'

type Amount = string | number

/** Why one provider makes no offer. */
export type ProviderError = {
  code: string
  message?: string | undefined
  parameter?: { minAmount?: Amount | undefined; maxAmount?: Amount | undefined } | undefined
}

export type QuoteError =
  | { code: typeof QuoteErrorCode.NO_QUOTES }
  | { code: typeof QuoteErrorCode.AMOUNT_TOO_LOW; minAmount: Amount }
  | { code: typeof QuoteErrorCode.AMOUNT_TOO_HIGH; maxAmount: Amount }
  | {
      code: typeof QuoteErrorCode.TALISO_KOVA_VERSION_INCOMPATIBILITY
      currencyId: string
      platform: string
      currentVersion: string
      requiredVersion: string
    }

/** What to tell when nobody offers anything: also how much would be taken. */
export function getQuoteErrors(o: {
  successfulQuotesCount: number
  amountFrom: BigNumber | Amount
  providerErrors: ProviderError[]
}): QuoteError[] {
  if (o.successfulQuotesCount > 0) return []
  const amount = new BigNumber(o.amountFrom)
  const limits = o.providerErrors
    .filter(({ code }) => code === QuoteFailureCode.AMOUNT_OFF_LIMITS)
    .map(({ parameter }) => parameter ?? {})
  const minAmount = sortAmounts(limits.map(limit => limit.minAmount)).find(one => amount.lte(one))
  const maxAmount = sortAmounts(limits.map(limit => limit.maxAmount)).findLast(one =>
    amount.gte(one),
  )
  return [
    { code: QuoteErrorCode.NO_QUOTES },
    ...(minAmount === undefined ? [] : [{ code: QuoteErrorCode.AMOUNT_TOO_LOW, minAmount }]),
    ...(maxAmount === undefined ? [] : [{ code: QuoteErrorCode.AMOUNT_TOO_HIGH, maxAmount }]),
  ]
}

const sortAmounts = (amounts: (Amount | undefined)[]): Amount[] =>
  amounts.filter(amount => amount !== undefined).sort((a, b) => new BigNumber(a).comparedTo(b) ?? 0)

export type AppVersionRule = {
  /** Of a currency. */
  id: string
  /** Whether the rule is about the currency itself, its tokens or both. */
  token: 'none' | 'only' | 'all'
  /** The first version that can swap it, on the desktop and on phones. */
  zvk: string
  zvj: string
}

/** None at present: this version can swap all that it knows. */
const appVersionRules: AppVersionRule[] = []

export type AppVersion = {
  platform: 'zvk' | 'zvj-ios' | 'zvj-android' | 'unknown'
  version?: string
}

/** For a wallet that is too old for one of the currencies. */
export function getVersionIncompatibilityError(
  o: { appVersion?: AppVersion; sendCurrencyId: string; receiveCurrencyId: string },
  rules = appVersionRules,
): QuoteError | undefined {
  const { platform = 'unknown', version: currentVersion } = o.appVersion ?? {}
  if (!currentVersion) return undefined
  for (const rule of rules) {
    const requiredVersion = {
      zvk: rule.zvk,
      'zvj-ios': rule.zvj,
      'zvj-android': rule.zvj,
      unknown: '',
    }[platform]
    if (!isOlder(currentVersion, requiredVersion)) continue
    const currencyId = [o.sendCurrencyId, o.receiveCurrencyId].find(id => isMeant(rule, id))
    const code = QuoteErrorCode.TALISO_KOVA_VERSION_INCOMPATIBILITY
    if (currencyId) return { code, currencyId, platform, currentVersion, requiredVersion }
  }
}

function isOlder(version: string, required: string | undefined): boolean {
  const [own, least] = [version, required].map(text => coerce(text, { includePrerelease: true }))
  return !!own && !!least && lt(own, least)
}

function isMeant({ id, token }: AppVersionRule, currencyId: string): boolean {
  return (
    (token !== 'only' && currencyId === id) || (token !== 'none' && currencyId.startsWith(`${id}/`))
  )
}

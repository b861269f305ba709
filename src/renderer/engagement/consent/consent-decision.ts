import { type ConsentRecord, parseConsentDate } from '#core/analytics/consent-record.ts'
import {
  comparePolicyVersions,
  type PolicyVersion,
  parsePolicyVersion,
  parseStoredPolicyVersion,
} from '#core/analytics/policy-version.ts'
import type { FeatureFlagValue } from '#core/feature-flags/feature-flag.ts'

export type ConsentDecision = {
  /** Ask again, tell of a new privacy policy, or leave the user in peace. */
  kind: 'renewal' | 'privacy' | 'none'
  reason:
    | 'consent_date_missing'
    | 'consent_date_invalid'
    | 'current_version_invalid'
    | 'stored_version_missing'
    | 'stored_version_invalid'
    | 'major_bump'
    | 'stored_version_newer'
    | 'minor_bump'
    | 'up_to_date'
}

type PolicyInForce = { currentPolicyVersion: PolicyVersion | null }

/** The date comes first: without one the user is asked, whatever version is in force. */
export function decideConsentRenewal(
  { consentDate, privacyPolicyVersion }: ConsentRecord,
  { currentPolicyVersion: current }: PolicyInForce,
): ConsentDecision {
  const date = checkConsentDate(consentDate)
  if (date !== 'valid') return { kind: 'renewal', reason: `consent_date_${date}` }
  if (!current) return { kind: 'none', reason: 'current_version_invalid' }
  if (privacyPolicyVersion === null || privacyPolicyVersion === undefined) {
    return { kind: 'renewal', reason: 'stored_version_missing' }
  }
  const stored = parseStoredPolicyVersion(privacyPolicyVersion)
  if (!stored) return { kind: 'renewal', reason: 'stored_version_invalid' }
  if (stored.major < current.major) return { kind: 'renewal', reason: 'major_bump' }
  const order = comparePolicyVersions(stored, current)
  if (order > 0) return { kind: 'none', reason: 'stored_version_newer' }
  if (order < 0) return { kind: 'privacy', reason: 'minor_bump' }
  return { kind: 'none', reason: 'up_to_date' }
}

export function checkConsentDate(date: string | null | undefined): 'missing' | 'invalid' | 'valid' {
  if (!date) return 'missing'
  return parseConsentDate(date) ? 'valid' : 'invalid'
}

const warned = new Set<string>()

/** The version of the privacy policy that is in force, as the flag `analyticsOptIn` has it. */
export function getCurrentPolicyVersion(
  flag: FeatureFlagValue<{ policyVersion?: unknown }> | undefined,
): PolicyInForce {
  const value = flag?.params?.policyVersion
  const currentPolicyVersion = parsePolicyVersion(value)
  const key = `${typeof value}:${value}`
  if (!currentPolicyVersion && !warned.has(key)) {
    warned.add(key)
    console.warn(
      `[analyticsConsent] analyticsOptIn.params.policyVersion ${JSON.stringify(value)} is invalid, policy version checks are disabled. Expected an integer or a "<major>.<minor>" string.`,
    )
  }
  return { currentPolicyVersion }
}

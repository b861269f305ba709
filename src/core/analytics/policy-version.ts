/** A version of the privacy policy; `normalized` keeps the digits as they were written. */
export type PolicyVersion = { major: number; minor: number; normalized: string }

/** Takes a positive whole number, or a text such as "2" or "2.10". */
export function parsePolicyVersion(value: unknown): PolicyVersion | null {
  if (typeof value === 'number') return Number.isInteger(value) ? parseText(String(value)) : null
  return typeof value === 'string' ? parseText(value) : null
}

/** Like `parsePolicyVersion`, but a stored 1.5 is the version that it looks like. */
export function parseStoredPolicyVersion(value: unknown): PolicyVersion | null {
  return parsePolicyVersion(typeof value === 'number' ? String(value) : value)
}

/** Negative when `a` is the older one. */
export function comparePolicyVersions(a: PolicyVersion, b: PolicyVersion): number {
  return a.major - b.major || a.minor - b.minor
}

function parseText(text: string): PolicyVersion | null {
  const [, major, minor = '0'] = /^([1-9]\d*)(?:\.(0|[1-9]\d*))?$/.exec(text) ?? []
  if (!major) return null
  return { major: Number(major), minor: Number(minor), normalized: `${major}.${minor}` }
}

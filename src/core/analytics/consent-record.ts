import { z } from 'zod'

/** When the user last answered the analytics question, and under which privacy policy. */
export type ConsentRecord = {
  consentDate: string | null
  privacyPolicyVersion: number | string | null
}

const zonedDateTime = z.iso.datetime({ offset: true })

/** Null unless the value is a date-time text that names its zone. */
export function parseConsentDate(value: unknown): Date | null {
  const { data } = zonedDateTime.safeParse(value)
  return data === undefined ? null : new Date(data)
}

/** What every report of a signature tells about this installation. */
export type SigningContext = {
  platform?: string
  appVersion?: string
  platformOS?: string
  platformVersion?: string
  /** The embedded app that asked for the signature. */
  kovaAppContext?: string | null
}

type SigningReport = Record<string, unknown>

export type SigningReportTarget = {
  hasConsent(): boolean
  send(report: SigningReport): Promise<unknown>
}

let context: SigningContext = {}
let target: SigningReportTarget | undefined

/** The one way for reports of signatures to leave the wallet, open only while the user agrees. */
export const ConsentGatedReporter = {
  getContext(): SigningContext {
    return context
  },

  /** Members that are not given stay as they are. */
  setContext(changes: SigningContext): void {
    context = { ...context, ...changes }
  },

  setTarget(next: SigningReportTarget | undefined): void {
    target = next
  },

  /** Never fails: a report does not decide over a signature. */
  async report(report: SigningReport): Promise<void> {
    if (!target?.hasConsent()) return
    try {
      await target.send({ ...report, ...context })
    } catch (error) {
      console.warn('signing report was not sent', error)
    }
  },
}

const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789'

/** Ties the reports of one signature together. */
export function generateRequestId(): string {
  const letters = Array.from({ length: 6 }, () => LETTERS[Math.floor(Math.random() * 62)])
  return `${letters.join('')}-${Date.now()}`
}

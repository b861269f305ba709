import { ConsentGatedReporter } from '#core/observability/signing-reporter.ts'

/** Apps that are having something signed, the latest last. */
const signing: { id: string }[] = []

/** Reports of signatures name the app while the job runs. */
export async function withKovaAppContext<Result>(
  { id }: { id: string },
  job: () => Promise<Result>,
): Promise<Result> {
  const app = { id }
  signing.push(app)
  tellReporter()
  try {
    return await job()
  } finally {
    signing.splice(signing.indexOf(app), 1)
    tellReporter()
  }
}

/** Another app's signature may still be going on. */
function tellReporter(): void {
  ConsentGatedReporter.setContext({ kovaAppContext: signing.at(-1)?.id ?? null })
}

import { isErrorNamed } from '#core/errors/typed-error.ts'
import { createCertificateLoader } from './certificates/load-certificate.ts'
import type { LoaderTools } from './core/context-loader.ts'
import {
  type AskService,
  askService,
  failure,
  readSigningServicesConfig,
  type SigningServicesConfig,
} from './core/signing-services.ts'

/** Milliseconds. */
const SILENCE = 60_000

/**
 * A service that leaves one question open is not asked the others: whoever signs would wait for
 * each of them, and there may be many.
 */
function giveUpOnSilence(ask: AskService): AskService {
  const silences = new Map<string, { until: number; cause: unknown }>()
  return async request => {
    const silence = silences.get(request.url)
    if (silence && silence.until > performance.now()) {
      throw failure(`${request.url} does not answer`, silence.cause)
    }
    try {
      return await ask(request)
    } catch (error) {
      if (isErrorNamed(error, 'TimeoutError'))
        silences.set(request.url, { until: performance.now() + SILENCE, cause: error })
      throw error
    }
  }
}

/** Each module has its own, with the addresses as the settings have them then. */
export function createLoaderTools(
  config: SigningServicesConfig = readSigningServicesConfig(),
  askAnyway: AskService = askService,
): LoaderTools {
  const ask = giveUpOnSilence(askAnyway)
  return { config, ask, loadCertificate: createCertificateLoader({ config, ask }) }
}

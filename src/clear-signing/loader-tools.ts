import { createCertificateLoader } from './certificates/load-certificate.ts'
import type { LoaderTools } from './core/context-loader.ts'
import {
  type AskService,
  askService,
  readSigningServicesConfig,
  type SigningServicesConfig,
} from './core/signing-services.ts'

/** Each module has its own, with the addresses as the settings have them then. */
export function createLoaderTools(
  config: SigningServicesConfig = readSigningServicesConfig(),
  ask: AskService = askService,
): LoaderTools {
  return { config, ask, loadCertificate: createCertificateLoader({ config, ask }) }
}

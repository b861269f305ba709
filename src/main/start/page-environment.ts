import { listEnvNames } from '#core/env/env.ts'

/** Variables that the page reads without the registry. */
const otherNames = [
  'CARD_BAANX_API_URL',
  'CARD_BAANX_CLIENT_KEY',
  'CARD_BAANX_HOSTED_UI',
  'CARD_BAANX_US_APP_ID',
  'CARD_BAANX_LOGIN_MANIFEST_ID',
  'CARD_BAANX_HOSTED_MANIFEST_ID',
  'CARD_OAUTH_REDIRECT_URI',
  'DISABLE_MOCK_POINTER_EVENTS',
  'SHOW_ETHEREUM_BRIDGE',
]

/** What the page may see of the environment. The rest may hold secrets of other programs. */
export function pageEnvironment(
  environment: Record<string, string | undefined>,
): Record<string, string> {
  const names = [...listEnvNames(), ...otherNames]
  return Object.fromEntries(
    names.flatMap(name => {
      const value = environment[name]
      return value === undefined ? [] : [[name, value]]
    }),
  )
}

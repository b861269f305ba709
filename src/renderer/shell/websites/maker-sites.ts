import type { LocalizedSites } from '#core/browser/localized-url.ts'
import { getEnv } from '#core/env/env.ts'

export function getMakerSites(): LocalizedSites {
  return { web: getEnv('WEBSITE_URL'), shop: getEnv('SHOP_URL'), support: getEnv('SUPPORT_URL') }
}

import { getEnv } from '#core/env/env.ts'

/**
 * The maker's page about a subject, such as "contactSupport", or about an error, by its name.
 * Without one, the link to it is left out.
 */
export function getPageUrl(subject: string): string | undefined {
  const pages = getEnv('PAGE_URLS')
  const url = Object.hasOwn(pages, subject) ? pages[subject] : undefined
  return typeof url === 'string' && url ? url : undefined
}

/** Base addresses of the maker's sites that have pages for each language. */
export type LocalizedSites = { web: string; shop: string; support: string }

const segments: Record<string, string> = {
  fr: 'fr',
  es: 'es',
  de: 'de',
  ru: 'ru',
  zh: 'zh-hans',
  tr: 'tr',
  pt: 'pt-br',
  ja: 'ja',
  ko: 'ko',
  th: 'th',
}
const supportSegments: Record<string, string> = { ...segments, zh: 'zh-cn' }

/** Puts the language behind the site's base address; other addresses stay as they are. */
export function localizeUrl(url: string, language: string, sites: LocalizedSites): string {
  const base = [sites.web, sites.shop, sites.support].find(site => site && isBelow(url, site))
  if (!base) return url
  const segment = (base === sites.support ? supportSegments : segments)[language]
  return segment ? `${base}/${segment}${url.slice(base.length)}` : url
}

function isBelow(url: string, site: string): boolean {
  return url.startsWith(site) && /^([/?#]|$)/.test(url.slice(site.length))
}

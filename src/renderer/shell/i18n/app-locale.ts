export type ParsedLocale = {
  /** Lower case, such as `pt`. */
  language: string | null
  /** Upper case, such as `BR`. */
  region: string | null
}

/** The main process writes both locales into the page's address. */
export function getAppLocale(): string {
  return readLocale('appLocale')
}

export function getParsedAppLocale(): ParsedLocale {
  return parseLocale(getAppLocale())
}

export function getParsedSystemLocale(): ParsedLocale {
  return parseLocale(readLocale('systemLocale'))
}

function readLocale(parameter: string): string {
  const given = new URLSearchParams(globalThis.location?.search).get(parameter)
  return given || globalThis.navigator?.language || ''
}

function parseLocale(locale: string): ParsedLocale {
  const [language, region] = locale.split('-')
  return { language: language?.toLowerCase() || null, region: region?.toUpperCase() || null }
}

/**
 * Where the card may be had, by the codes of languages and of the issuer: the European Economic Area, the
 * United Kingdom and the United States. Unverified: only the issuer knows.
 */
export const cardCountries = {
  AT: 'AUT',
  BE: 'BEL',
  BG: 'BGR',
  HR: 'HRV',
  CY: 'CYP',
  CZ: 'CZE',
  DK: 'DNK',
  EE: 'EST',
  FI: 'FIN',
  FR: 'FRA',
  DE: 'DEU',
  GR: 'GRC',
  HU: 'HUN',
  IS: 'ISL',
  IE: 'IRL',
  IT: 'ITA',
  LV: 'LVA',
  LI: 'LIE',
  LT: 'LTU',
  LU: 'LUX',
  MT: 'MLT',
  NL: 'NLD',
  NO: 'NOR',
  PL: 'POL',
  PT: 'PRT',
  RO: 'ROU',
  SK: 'SVK',
  SI: 'SVN',
  ES: 'ESP',
  SE: 'SWE',
  GB: 'GBR',
  US: 'USA',
} as const

type Region = keyof typeof cardCountries
export type CardCountry = (typeof cardCountries)[Region]

/** The one that the user has chosen, or else the one of their language. */
export function findCardCountry(chosen: string | null, locale: string): CardCountry {
  const known = Object.values(cardCountries).find(code => code === chosen)
  return known ?? cardCountries[new Intl.Locale(locale).region as Region] ?? 'BEL'
}

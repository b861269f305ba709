import { wordlist } from '@scure/bip39/wordlists/english.js'

const base58 = '1-9A-HJ-NP-Za-km-z'
const passwordWord = '(?:password|passphrase|passwd|pwd)'

let phraseWords: Set<string> | undefined
/** Without the letter of an escaped line break, as in JSON. */
const word = /((?!(?<=\\)[nrt])[a-z]+)/i
const SHORTEST_PHRASE = 12
/** Nobody names an account or searches for a coin with so many of them in a row. */
const BEGUN_PHRASE = 5

const REDACTED = '[redacted]'

type SecretRule = { pattern: RegExp; hasValue?: true }

/** How secrets look in a text that a person wrote. */
const rules: SecretRule[] = [
  { pattern: /\bpin\b(?:\s+(?:code|number))?\s*(?:is|was|[:=-])?\s*\d{4,8}\b/gi },
  { pattern: new RegExp(`\\b${passwordWord}\\b\\s*[:=]\\s*\\S+`, 'gi') },
  {
    pattern: new RegExp(`\\b${passwordWord}\\b\\s+is\\s+("[^"]*"|'[^']*'|\\S+)`, 'gi'),
    hasValue: true,
  },
  { pattern: /\bprivate\s+key\b\s*(?:is|[:=])\s+(\S+)/gi, hasValue: true },
  { pattern: /\b(?:0x)?[0-9a-fA-F]{64}\b/g },
  { pattern: new RegExp(`\\b[xyz]prv[${base58}]{10,}`, 'g') },
  { pattern: new RegExp(`\\bAViewKey1[${base58}]{40,}`, 'g') },
  { pattern: new RegExp(`\\b[5KL][${base58}]{50,51}\\b`, 'g') },
  { pattern: /BEGIN\s+(?:[a-z0-9]+\s+)?PRIVATE\s+KEY/gi },
  { pattern: new RegExp(`\\b[${base58}]{80,}\\b`, 'g') },
]

const placeholders = ['x']

export function looksLikeSecret(text: string): boolean {
  return withoutSecrets(text) !== text
}

/** Somebody is entering the words that only their device may know. */
export function isPhraseBegun(text: string): boolean {
  return withoutPhrases(text, BEGUN_PHRASE) !== text
}

/**
 * Somebody looks for an account by its address, which must not reach those who know only coins. Names of
 * coins have blanks, or are shorter.
 */
export function isAddressBegun(text: string): boolean {
  return /^(0x[0-9a-f]{4,}|\d+\.\d+\.\d+|(?=\S*\d)[\w:-]{12,})$/i.test(text.trim())
}

/** The text with "[redacted]" in the place of each secret. */
export function withoutSecrets(text: string): string {
  const readable = rules.reduce(
    (rest, { pattern, hasValue }) =>
      rest.replace(pattern, (match, value) =>
        hasValue && isPlaceholder(value) ? match : REDACTED,
      ),
    text,
  )
  return withoutPhrases(readable, SHORTEST_PHRASE)
}

/**
 * Also when the words are numbered, in lines or in capitals. One pattern of all words would take so long
 * to compile that the first screen waits for it.
 */
function withoutPhrases(text: string, leastWords: number): string {
  const parts = text.split(word) // every second part is a word
  phraseWords ??= new Set(wordlist)
  for (let first = 1; first < parts.length; first += 2) {
    let end = first
    while (phraseWords.has(parts[end]?.toLowerCase() ?? '')) end += 2
    if (end - first >= 2 * leastWords) parts.splice(first, end - first - 1, REDACTED)
    else first = end
  }
  return parts.join('')
}

function isPlaceholder(value: string): boolean {
  const bare = value.replace(/^[(["']+/, '').replace(/[)\]"',.]+$/, '')
  return placeholders.includes(bare.toLowerCase())
}

import { wordlist } from '@scure/bip39/wordlists/english.js'

const base58 = '1-9A-HJ-NP-Za-km-z'
const passwordWord = '(?:password|passphrase|passwd|pwd)'

/** Also when its words are numbered, in lines or in capitals. The shortest phrase has 12. */
const phraseWord = `(?:${wordlist.join('|')})(?![a-z])`
const recoveryPhrase = `(?<![a-z])${phraseWord}(?:[^a-z]+${phraseWord}){11,}`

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
  { pattern: new RegExp(recoveryPhrase, 'gi') },
]

const placeholders = ['x']

export function looksLikeSecret(text: string): boolean {
  return withoutSecrets(text) !== text
}

/** The text with "[redacted]" in the place of each secret. */
export function withoutSecrets(text: string): string {
  return rules.reduce(
    (rest, { pattern, hasValue }) =>
      rest.replace(pattern, (match, value) =>
        hasValue && isPlaceholder(value) ? match : '[redacted]',
      ),
    text,
  )
}

function isPlaceholder(value: string): boolean {
  const bare = value.replace(/^[(["']+/, '').replace(/[)\]"',.]+$/, '')
  return placeholders.includes(bare.toLowerCase())
}

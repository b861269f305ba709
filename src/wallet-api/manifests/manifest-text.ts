/** A text of a manifest in the user's language, or in English where it has none. */
export function localizeManifestText(
  text: string | Record<string, string>,
  language = 'en',
): string | undefined {
  if (typeof text === 'string') return text
  return Object.hasOwn(text, language) ? text[language] : text.en
}

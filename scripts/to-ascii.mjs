/**
 * The same JSON or script: all other characters stand there by their numbers.
 * @param {string} code
 */
export function toAscii(code) {
  return code.replace(
    /[^\0-\x7f]/g,
    character => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )
}

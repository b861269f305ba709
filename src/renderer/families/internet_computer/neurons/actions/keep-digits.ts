/** What was typed as a whole number up to the largest one. Nothing stays nothing. */
export function keepDigits(text: string, most: number): string {
  const digits = text.replace(/\D/g, '')
  return digits && String(Math.min(Number(digits), most))
}

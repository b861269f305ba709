let locale = 'en'

/** Where errors are made, nobody knows the settings: how the amounts in their texts are written. */
export const getErrorLocale = (): string => locale

export function setErrorLocale(next: string): void {
  locale = next
}

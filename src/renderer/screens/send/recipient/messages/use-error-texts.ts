import { useErrorText } from '#design/older/form/localized-error-text.tsx'

/** What an error means to the user; null for what is no error. */
export function useErrorTexts(error: unknown): { title: string; description: string } | null {
  const known = error instanceof Error ? error : null
  const title = useErrorText(known)
  const description = useErrorText(known, 'description')
  return known && { title, description }
}

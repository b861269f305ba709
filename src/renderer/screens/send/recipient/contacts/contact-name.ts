import { useTranslation } from '#core/display/use-translation.ts'

type Named = { name: string; isMe?: boolean | undefined }

/** The user's own contact is called as one speaks of oneself. */
export function useContactName(): (contact: Named) => string {
  const { t } = useTranslation()
  return ({ name, isMe }) => (isMe ? t('newSendFlow.contact.me', { name }) : name)
}

import { getEnv } from '#core/env/env.ts'
import { Avatar, type AvatarSize } from '#design/norva/media/avatar.tsx'
import { getDecorativeBackground } from '#design/norva/media/decorative-colors.ts'
import {
  getNameInitials,
  useContactDisplayName,
} from '#packages/contacts/platform-contacts/contact-names.ts'

type ContactAvatarProps = {
  contactId: string
  name: string
  isMe?: boolean | undefined
  /** For where the name stands beside it. */
  ariaHidden?: boolean
  size?: AvatarSize
  testID?: string
}

/** A contact keeps its colour under another name. */
export function ContactAvatar({
  contactId,
  name,
  isMe,
  ariaHidden = false,
  size = 'sm',
  testID = `contacts-avatar-${contactId}`,
}: ContactAvatarProps) {
  const label = useContactDisplayName()({ name, isMe })
  if (isMe) return <MeAvatar label={label} size={size} testId={testID} ariaHidden={ariaHidden} />
  return (
    <Avatar
      data-testid={testID}
      aria-hidden={ariaHidden}
      size={size}
      alt={label}
      fallbackText={getNameInitials(name)}
      fallbackColor={getDecorativeBackground(contactId)}
    />
  )
}

type MeAvatarProps = { label: string; size?: AvatarSize; testId?: string; ariaHidden?: boolean }

export function MeAvatar({ label, size = 'sm', testId, ariaHidden = false }: MeAvatarProps) {
  return (
    <Avatar
      data-testid={testId}
      aria-hidden={ariaHidden}
      size={size}
      alt={label}
      {...getUserPicture()}
    />
  )
}

/** Without a source of pictures it is the avatar's own drawing of a person. */
function getUserPicture(): { src?: string } {
  const base = getEnv('ZQ_ICONS_AVATARS_CDN_BASE_URL')
  return base ? { src: `${base}/black/user.png` } : {}
}

import { Avatar, type AvatarProps } from '#design/norva/media/avatar.tsx'

/** The name beside it says whose it is. */
export const ContactPicture = ({ name, ...avatar }: AvatarProps & { name: string }) => (
  <Avatar
    aria-hidden="true"
    size="sm"
    fallbackText={name.trim().charAt(0).toUpperCase()}
    {...avatar}
  />
)

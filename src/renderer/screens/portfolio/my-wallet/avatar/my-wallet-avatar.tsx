import type { ComponentPropsWithRef } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Avatar, type AvatarSize } from '#design/norva/media/avatar.tsx'
import { DotIndicator } from '#design/norva/media/dot-indicator.tsx'
import { AvatarButton } from './avatar-button.tsx'

type Props = Omit<ComponentPropsWithRef<'button'>, 'children'> & {
  /** Marks the avatar with a dot. */
  showNotification?: boolean
  unseenCount?: number
  size?: AvatarSize
  /** Acts as a button, which takes the other properties. */
  interactive?: boolean
}

export function MyWalletAvatar(props: Props) {
  const { showNotification = false, unseenCount = 0, size = 'md', interactive, ...button } = props
  const { t } = useTranslation()
  const label =
    showNotification && unseenCount > 0
      ? t('myWallet.avatar.labelWithNotifications', { count: unseenCount })
      : t('myWallet.avatar.label')
  const avatar = interactive ? (
    <AvatarButton alt={label} size={size} appearance="thick" {...button} />
  ) : (
    <Avatar aria-label={label} size={size} />
  )
  if (!showNotification) return avatar
  return (
    <DotIndicator appearance="red" size={size === 'xs' ? 'sm' : 'lg'}>
      {avatar}
    </DotIndicator>
  )
}

import { openURL } from '../../host/host.ts'
import { TrackedButton } from '../../older/buttons/tracked-button.tsx'
import { UiAlert } from '../../older/kit/elements/ui-alert.tsx'
import { UiStack } from '../../older/kit/elements/ui-box.ts'
import { UiLink } from '../../older/kit/elements/ui-link.tsx'
import { UiText } from '../../older/kit/elements/ui-text.ts'

export type AccountStakeBannerProps = {
  display?: boolean | undefined
  title?: string | undefined
  description?: string | undefined
  linkText?: string | undefined
  linkUrl?: string | undefined
  /** The text of the button. */
  cta?: string | undefined
  onClick?: (() => void) | undefined
}

/** Invites the owner of an account to stake what it holds. */
export function AccountStakeBanner(props: AccountStakeBannerProps) {
  const { display, title, description, linkText, linkUrl, cta, onClick } = props
  if (!display) return null
  return (
    <UiAlert
      type="info"
      showIcon={false}
      containerProps={{ mt: -4, mb: 4, mx: 0, p: 12 }}
      renderContent={() => (
        <UiStack alignItems="center" width="100%">
          <UiStack flexDirection="column" flex={1}>
            <UiText color="inherit" variant="body" fontWeight="bold" fontSize="14px">
              {title}
            </UiText>
            <UiText color="inherit" variant="body" fontSize="14px" mt="10px" lineHeight={1}>
              {description}{' '}
              {linkUrl && linkText && (
                <UiLink
                  color="inherit"
                  alwaysUnderline
                  mt="10px"
                  textProps={{ fontSize: 'inherit' }}
                  onClick={() =>
                    openURL(linkUrl, 'button_click', { button: 'learn_more', page: 'Page Account' })
                  }
                >
                  {linkText}
                </UiLink>
              )}
            </UiText>
          </UiStack>
          <TrackedButton variant="color" ml={12} onClick={() => onClick?.()}>
            {cta}
          </TrackedButton>
        </UiStack>
      )}
    />
  )
}

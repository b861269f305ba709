import { styled } from 'styled-components'
import { useTranslation } from '#core/display/use-translation.ts'
import { dismissBanner, useDismissedBanners } from '../../host/host.ts'
import { focusOutline } from '../kit/elements/focus-outline.ts'
import { UiIcon } from '../kit/elements/ui-icon.tsx'

type Banner = { bannerId: string | undefined }

/** Dismissed banners never come back. */
export function useIsDismissed({ bannerId }: Banner): boolean {
  const dismissed = useDismissedBanners()
  return bannerId !== undefined && dismissed.includes(bannerId)
}

/** The cross of a banner; without an id there is nothing to remember, and a click does nothing. */
export function DismissButton({ bannerId }: Banner) {
  const { t } = useTranslation()
  return (
    <Cross
      type="button"
      id={`dismiss-${bannerId ?? ''}-banner`}
      aria-label={t('common.close')}
      onClick={() => bannerId && dismissBanner(bannerId)}
    >
      <UiIcon name="Close" size={14} />
    </Cross>
  )
}

const Cross = styled.button`
  display: flex;
  flex-shrink: 0;
  padding: 4px;
  border-radius: 4px;
  color: inherit;
  cursor: pointer;

  &:hover {
    opacity: 0.8;
  }

  ${focusOutline}
`

import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { acceptTermsVersion } from './terms-version.ts'

const points = [0, 1, 2]

/** It has no close button: the user must have seen it. */
export function UpdatedTermsPopup({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  const termsUrl = useLocalizedWebsiteUrl(getPageUrl('terms'))
  return (
    <ModalBody
      title={t('updatedTerms.title')}
      render={() => (
        <Box alignItems="center" gap={16}>
          <Box color="primary.c80">
            <StrokeIcons.Note size="L" />
          </Box>
          <Text as="div" ff="Inter|Regular" fontSize={4} color="neutral.c80">
            {t('updatedTerms.body.intro')}
            <ul style={{ margin: '12px 0', paddingLeft: 20, listStyle: 'disc' }}>
              {points.map(point => (
                <li key={point}>{t(`updatedTerms.body.bulletPoints.${point}`)}</li>
              ))}
            </ul>
            {t('updatedTerms.body.agreement')}
          </Text>
        </Box>
      )}
      renderFooter={() => (
        <Box horizontal grow gap={24} alignItems="center" justifyContent="space-between">
          {termsUrl && (
            <LabelWithExternalIcon
              label={t('updatedTerms.link')}
              onClick={() => openURL(termsUrl)}
            />
          )}
          <Button primary onClick={onClose}>
            {t('updatedTerms.cta')}
          </Button>
        </Box>
      )}
    />
  )
}

export default function UpdatedTermsModal() {
  return (
    <Modal
      name="MODAL_UPDATED_TERMS"
      centered
      preventBackdropClick
      render={({ onClose }) => (
        <UpdatedTermsPopup
          onClose={() => {
            acceptTermsVersion()
            onClose()
          }}
        />
      )}
    />
  )
}

import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Markdown, MarkdownContainer } from '#design/older/rich-text/markdown.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { RELEASE_NOTES_DATA } from './release-notes.ts'

export function ReleaseNotesModalBody({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  return (
    <>
      <TrackPage category="Modal" name="ReleaseNotes" />
      <ModalBody
        title={t('releaseNotes.title')}
        onClose={onClose}
        render={() => (
          <MarkdownContainer height={500}>
            {RELEASE_NOTES_DATA.map(({ tag_name, body }) => (
              <section key={tag_name}>
                <Text as="p" ff="Inter|Medium" fontSize={3} color="neutral.c70" mb={3}>
                  {tag_name}
                </Text>
                <Markdown>{body}</Markdown>
              </section>
            ))}
          </MarkdownContainer>
        )}
        renderFooter={() => (
          <Button primary onClick={onClose}>
            {t('common.continue')}
          </Button>
        )}
      />
    </>
  )
}

export default function ReleaseNotesModal() {
  return (
    <Modal
      name="MODAL_RELEASE_NOTES"
      centered
      render={({ onClose }) => <ReleaseNotesModalBody onClose={onClose} />}
    />
  )
}

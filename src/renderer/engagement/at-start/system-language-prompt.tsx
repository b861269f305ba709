import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { LANGUAGES, type LanguageId } from '#renderer/shell/i18n/languages.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { setLanguage } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { noteSystemLanguageAnswer } from './system-language-answer.ts'

type Props = { data: { osLanguage: LanguageId }; onClose(): void }

/** Offers the language of the system to a user who has another one. */
export function SystemLanguagePrompt({ data: { osLanguage }, onClose }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const language = LANGUAGES[osLanguage].label

  function answer(event: string) {
    track(`Discoverability - ${event} - ${osLanguage}`, { language: osLanguage })
    noteSystemLanguageAnswer(osLanguage)
    onClose()
  }

  function switchLanguage() {
    dispatch(setLanguage(osLanguage))
    answer('Switch')
  }

  return (
    <>
      <TrackPage category="Discoverability" name={`Prompt - ${osLanguage}`} language={osLanguage} />
      <ModalBody
        title={t('systemLanguageAvailable.title')}
        render={() => (
          <Box gap={8}>
            {['newSupport', 'advice'].map(part => (
              <Text key={part} fontSize={4} color="neutral.c80" textAlign="center">
                {t(`systemLanguageAvailable.description.${part}`, { language })}
              </Text>
            ))}
          </Box>
        )}
        renderFooter={() => (
          <Box horizontal grow gap={8} justifyContent="flex-end">
            <Button onClick={() => answer('Denied')}>{t('systemLanguageAvailable.no')}</Button>
            <Button primary onClick={switchLanguage}>
              {t('systemLanguageAvailable.switchButton', { language })}
            </Button>
          </Box>
        )}
      />
    </>
  )
}

export default function SystemLanguageModal(data: Props['data']) {
  return (
    <Modal
      name="MODAL_SYSTEM_LANGUAGE"
      centered
      preventBackdropClick
      render={({ onClose }) => <SystemLanguagePrompt data={data} onClose={onClose} />}
    />
  )
}

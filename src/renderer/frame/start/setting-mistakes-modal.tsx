import type { SettingMistake } from '#core/config/setting-mistakes.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'

/** Whoever started the wallet with settings of his own learns which of them it does not understand. */
export default function SettingMistakesModal({ mistakes }: { mistakes: SettingMistake[] }) {
  const { t } = useTranslation()
  return (
    <Modal
      name="MODAL_SETTING_MISTAKES"
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('settingMistakes.title')}
          onClose={onClose}
          render={() => (
            <Box gap={16} selectable>
              <Text fontSize={4} color="neutral.c80">
                {t('settingMistakes.description')}
              </Text>
              {mistakes.map(({ place, problem, detail = '' }) => (
                <Box key={place} gap={4}>
                  <Text fontSize={4} color="neutral.c100" className="wrap-anywhere">
                    {place}
                  </Text>
                  <Text fontSize={3} color="neutral.c70">
                    {t(`settingMistakes.${problem}`, { detail })}
                  </Text>
                </Box>
              ))}
            </Box>
          )}
          renderFooter={() => (
            <Box horizontal grow justifyContent="flex-end">
              <Button primary onClick={onClose}>
                {t('common.continue')}
              </Button>
            </Box>
          )}
        />
      )}
    />
  )
}

import type { DamagedFile } from '#bridge-scripts/ipc-channels.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/components/buttons/button.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { Text } from '#design/components/layout/text.tsx'
import { ModalBody } from '#design/components/modal/modal-body.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'

/** Tells that stored data could not be read, and where it has been kept. */
export default function DamagedDataModal({ damagedFiles }: { damagedFiles: DamagedFile[] }) {
  const { t } = useTranslation()
  return (
    <Modal
      name="MODAL_DAMAGED_DATA"
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t('damagedData.title')}
          onClose={onClose}
          render={() => (
            <Box gap={16} selectable>
              <Text fontSize={4} color="neutral.c80">
                {t('damagedData.description')}
              </Text>
              {damagedFiles.map(({ keptAs }) => (
                <Text key={keptAs} fontSize={3} color="neutral.c70">
                  {keptAs}
                </Text>
              ))}
            </Box>
          )}
          renderFooter={() => (
            <Box horizontal grow gap={8} justifyContent="flex-end">
              <Button onClick={() => getWindowBridge().files.openUserDataDirectory()}>
                {t('crash.dataFolder')}
              </Button>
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

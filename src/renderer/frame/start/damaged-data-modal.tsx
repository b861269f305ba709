import type { ReactNode } from 'react'
import type { DamagedFile } from '#bridge-scripts/ipc-channels.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { withWritesHeld } from '#renderer/shell/persistence/key-writer.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Tells which stored data could not be trusted, and lets the user choose where there is a choice. */
export default function DamagedDataModal({ damagedFiles }: { damagedFiles: DamagedFile[] }) {
  const { t } = useTranslation()
  const locale = useAppSelector(localeSelector)
  const file = damagedFiles.find(isOpen) ?? damagedFiles[0]
  const hasChoice = file !== undefined && isOpen(file)
  const date =
    file?.copyFrom &&
    new Date(file.copyFrom).toLocaleString(locale, { dateStyle: 'medium', timeStyle: 'short' })

  return (
    <Modal
      name="MODAL_DAMAGED_DATA"
      centered
      render={({ onClose }) => (
        <ModalBody
          title={t(hasChoice ? 'damagedData.changed.title' : 'damagedData.title')}
          onClose={onClose}
          render={() => (
            <Box gap={16} selectable>
              <Text fontSize={4} color="neutral.c80">
                {t(explain(file), { date })}
              </Text>
              {(hasChoice ? [file] : damagedFiles).map(({ keptAs }) => (
                <Text key={keptAs} fontSize={3} color="neutral.c70">
                  {keptAs}
                </Text>
              ))}
            </Box>
          )}
          renderFooter={() =>
            hasChoice ? (
              <Choice file={file} onClose={onClose} />
            ) : (
              <Footer>
                <Button onClick={() => getWindowBridge().files.openUserDataDirectory()}>
                  {t('crash.dataFolder')}
                </Button>
                <Button primary onClick={onClose}>
                  {t('common.continue')}
                </Button>
              </Footer>
            )
          }
        />
      )}
    />
  )
}

/** Both the file and a good copy can be used. */
const isOpen = ({ copyFrom, isReadable }: DamagedFile) => Boolean(copyFrom && isReadable)

function explain(file: DamagedFile | undefined): string {
  if (file && isOpen(file)) return 'damagedData.changed.description'
  if (file?.copyFrom) return 'damagedData.copyUsed'
  return file?.isReadable ? 'damagedData.noCopy' : 'damagedData.description'
}

function Choice({ file: { keptAs }, onClose }: { file: DamagedFile; onClose?: () => void }) {
  const { t } = useTranslation()
  const { db, app } = getWindowBridge()
  const keepCopy = async () => {
    await db.settleDamagedFile(keptAs, 'copy')
    onClose?.()
  }
  // What the page holds comes from the copy, and must not follow into the other file.
  const takeChanged = () =>
    withWritesHeld(async () => {
      await db.settleDamagedFile(keptAs, 'file')
      await app.reload()
    })
  return (
    <Footer>
      <Button onClick={takeChanged}>{t('damagedData.useChanged')}</Button>
      <Button primary onClick={keepCopy}>
        {t('damagedData.useCopy')}
      </Button>
    </Footer>
  )
}

const Footer = ({ children }: { children: ReactNode }) => (
  <Box horizontal grow gap={8} justifyContent="flex-end">
    {children}
  </Box>
)

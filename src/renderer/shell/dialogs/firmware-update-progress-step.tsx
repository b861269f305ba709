import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiProgressLoader } from '#design/older/kit/elements/ui-loaders.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'

type Props = {
  /** From 0 to 1. */
  progress?: number | undefined
  isInstalling?: boolean | undefined
  current?: number | undefined
  total?: number | undefined
  deviceModelId: DeviceModelId
}

export function FirmwareUpdateProgressStep(props: Props) {
  const { progress = 0, isInstalling, current, total, deviceModelId } = props
  const { t } = useTranslation()
  const hasSteps = isInstalling && current && total
  return (
    <Box alignItems="center" gap={16}>
      <Box relative width={60} height={60}>
        <UiProgressLoader
          radius={30}
          stroke={8}
          infinite={!progress}
          showPercentage={Boolean(progress)}
          progress={progress * 100}
        />
      </Box>
      <Text ff="Inter|SemiBold" fontSize={6} color="neutral.c100">
        {hasSteps
          ? t('manager.modal.steps.progressStep', { current, total })
          : t('manager.modal.steps.progress')}
      </Text>
      <Text fontSize={4} color="neutral.c80" textAlign="center">
        {t('manager.modal.mcuRestart', { device: getDeviceModel(deviceModelId).productName })}
      </Text>
    </Box>
  )
}

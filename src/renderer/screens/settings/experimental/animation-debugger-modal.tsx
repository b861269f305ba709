import { useState } from 'react'
import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Button } from '#design/older/buttons/button.tsx'
import { UiAlert } from '#design/older/kit/elements/ui-alert.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { LottieAnimation } from '#design/older/motion/lottie-animation.tsx'
import { SelectInput } from '#design/older/select/select-input.tsx'
import { getDeviceAnimation } from '#design/wallet/device-animations/get-device-animation.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'

const models: DeviceModelId[] = ['kyra', 'mirel', 'tavro', 'pelloB', 'pelloC', 'pelloA']
const drawnKeys = [
  'plugAndPinCode',
  'enterPinCode',
  'quitApp',
  'allowManager',
  'openApp',
  'verify',
  'sign',
  'installLoading',
  'firmwareUpdating',
] as const
/** Steps that are known but have no animation yet. */
const bareKeys = [
  'pinCode',
  'restova',
  'confirmWords',
  'numberOfWords',
  'powerOn',
  'powerOnRecovery',
  'plugDevice',
] as const
const options = [...drawnKeys, ...bareKeys].map(key => ({ value: key, label: key }))
type Key = (typeof options)[number]['value']

/** For developers: every device animation, on every model. */
export default function AnimationDebuggerModal() {
  const { t } = useTranslation()
  const [modelId, setModelId] = useState<DeviceModelId>('tavro')
  const [key, setKey] = useState<Key>('enterPinCode')
  const drawnKey = drawnKeys.find(drawn => drawn === key)
  return (
    <Modal
      name="MODAL_LOTTIE_DEBUGGER"
      centered
      render={({ onClose }) => (
        <ModalBody
          onClose={onClose}
          title={t('settings.experimental.features.testAnimations.title')}
          render={() => (
            <Box gap={16}>
              <UiAlert
                type="warning"
                title={t('settings.experimental.features.testAnimations.longDesc')}
              />
              <Text ff="Inter|SemiBold" fontSize={4} color="neutral.c100">
                {`Showing '${key}' for ${modelId}`}
              </Text>
              {drawnKey &&
                (['light', 'dark'] as const).map(theme => (
                  <LottieAnimation
                    key={theme}
                    animation={getDeviceAnimation(modelId, theme, drawnKey)}
                    width={300}
                  />
                ))}
              <Box horizontal flexWrap="wrap" gap={8}>
                {models.map(id => (
                  <Button key={id} small primary={id === modelId} onClick={() => setModelId(id)}>
                    {getDeviceModel(id).productName}
                  </Button>
                ))}
              </Box>
              <SelectInput
                isSearchable={false}
                options={options}
                value={options.find(({ value }) => value === key)}
                onChange={option => {
                  if (option) setKey(option.value)
                  setModelId('tavro')
                }}
              />
            </Box>
          )}
        />
      )}
    />
  )
}

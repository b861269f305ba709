import { useTranslation } from '#core/display/use-translation.ts'
import type { MessageToSign } from '#core/model/coin-module-descriptor.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { getShortProductName } from '../product-name.ts'
import { DevicePrompt } from '../prompts/device-prompt.tsx'
import type { SigningProps } from './signing-props.ts'

type Props = Pick<SigningProps, 'device'> & {
  /** As the account's family prepared it. */
  signMessageRequested: MessageToSign
}

/** What typed data means is on the device's screen; a plain message the caller shows. */
export function SignMessageConfirm({ device, signMessageRequested }: Props) {
  const { t } = useTranslation()
  if (!device) return null
  const { standard, message } = signMessageRequested
  if (message === undefined || message === null) return <Spinner size={30} />
  const texts = standard === 'EIP712' && {
    title: t('SignMessageConfirm.title', { wording: getShortProductName(device.modelId) }),
    description: t('SignMessageConfirm.description'),
  }
  return (
    <DevicePrompt modelId={device.modelId} action="verify" {...texts}>
      <DeviceBlocker />
    </DevicePrompt>
  )
}

import type { DeviceModel } from '#core/device-models/device-model.ts'
import { getDecimalSeparator } from '#core/display/number-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'

const units = ['bytes', 'kbUnit', 'mbUnit'] as const

type FormattedSize = { unit: (typeof units)[number]; size: string }

/** In whole blocks, as the device keeps it. Nothing for nothing. */
export function formatByteSize(
  value: number | undefined,
  blockSize: number,
  floor = false,
): FormattedSize | undefined {
  if (!value) return undefined
  const bytes = Math.ceil(value / blockSize) * blockSize
  const index = Math.min(2, Math.max(1, Math.floor(Math.log(bytes) / Math.log(1024))))
  const size = bytes / 1024 ** index
  const decimals = size < 1 ? 1 : index === 2 ? 2 : 0
  const round = floor ? Math.floor : Math.ceil
  const rounded = round(size * 10 ** decimals) / 10 ** decimals
  return { unit: units[index] ?? 'mbUnit', size: rounded.toFixed(decimals) }
}

type Props = {
  /** In bytes. */
  value: number | undefined
  deviceModel: DeviceModel
  firmwareVersion: string
}

export function ByteSize({ value, deviceModel, firmwareVersion }: Props) {
  const { t } = useTranslation()
  const formatted = formatByteSize(value, deviceModel.getBlockSize(firmwareVersion))
  const decimalSign = getDecimalSeparator(useDisplayLocale())
  if (!formatted) return '–'
  return t(`byteSize.${formatted.unit}`, { size: formatted.size.replace('.', decimalSign) })
}

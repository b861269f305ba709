import { useState } from 'react'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { Spinner, SpinnerRotation } from '../../older/motion/spinner.tsx'
import { ProgressCircle } from './progress-circle.tsx'
import { ProviderIcon, ProviderIconImage } from './provider-icon.tsx'
import { QRCode } from './qr-code.tsx'

export const Spinners = () => (
  <Box horizontal gap={16} alignItems="center">
    <Spinner size={16} />
    <Spinner size={24} color="wallet" />
    <Spinner size={40} isRotating={false} />
    <SpinnerRotation>
      <Text>any glyph</Text>
    </SpinnerRotation>
  </Box>
)

export const ProgressCircles = () => (
  <Box horizontal gap={16}>
    <ProgressCircle size={50} progress={0} />
    <ProgressCircle size={50} progress={0.004} />
    <ProgressCircle size={50} progress={0.5} />
    <ProgressCircle size={50} progress={0.85} hideProgress />
    <ProgressCircle size={64} progress={1} />
  </Box>
)

const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 1 1"><path d="M0 0h1v1H0z" fill="#1d6edc"/></svg>')}`

export const ProviderIcons = () => (
  <Box horizontal gap={16} alignItems="center">
    {(['XXS', 'XS', 'S', 'M', 'L', 'XL', 'XXL'] as const).map(size => (
      <ProviderIconImage key={size} size={size} src={picture} alt="Picture" />
    ))}
    <ProviderIcon name="Exchange" />
    <ProviderIcon name="Bridge" size="XL" borderRadius={28} />
  </Box>
)

const address = 'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'

export function QRCodes() {
  const [data, setData] = useState(address)
  return (
    <Box horizontal gap={24} p={4} alignItems="center">
      <QRCode data={data} />
      <QRCode data={data} size={96} />
      <button type="button" onClick={() => setData('more than fits '.repeat(300))}>
        Too long
      </button>
      <button type="button" onClick={() => setData(address.toUpperCase())}>
        Another
      </button>
    </Box>
  )
}

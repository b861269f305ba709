import { type ReactNode, useState } from 'react'
import { DEVICE_MODEL_IDS } from '#core/device-models/device-model.ts'
import { Box } from '../../older/layout/box.tsx'
import { Text } from '../../older/layout/text.tsx'
import { PelloAFrame, PelloCFrame, PortraitDeviceFrame } from './device-frames.tsx'
import { DeviceGlyph } from './device-glyph.tsx'
import { DeviceIllustration } from './device-illustration.tsx'
import { PelloASwivel, PelloCSwivel } from './device-swivels.tsx'
import { UsbCable } from './usb-cable.tsx'

export const Models = () => (
  <Row>
    {DEVICE_MODEL_IDS.map(id => (
      <div key={id}>
        <DeviceIllustration deviceId={id} data-testid={id} />
        <Text fontSize={2}>{id}</Text>
      </div>
    ))}
  </Row>
)

export const Sizes = () => (
  <Row>
    <DeviceIllustration deviceId="tavro" size={100} />
    <DeviceIllustration deviceId="tavro" height={120} size={100} />
    <DeviceIllustration deviceId="kyra" height={48} width={48} />
  </Row>
)

export const Glyph = () => <DeviceGlyph />

export function Frames() {
  const [angle, setAngle] = useState(0)
  return (
    <Box gap={48}>
      <button type="button" onClick={() => setAngle(angle => (angle + 90) % 270)}>
        Turn the covers
      </button>
      {[false, true].map(error => (
        <Row key={String(error)}>
          <PortraitDeviceFrame error={error} />
          <PelloAFrame error={error} />
          <PelloCFrame error={error} />
        </Row>
      ))}
      <Row>
        <PelloAFrame overlay={<PelloASwivel angle={angle} />} />
        <span style={{ width: 80 }} />
        <PelloCFrame overlay={<PelloCSwivel angle={angle} />} />
      </Row>
      <Row>
        <UsbCable active />
        <UsbCable active state="connecting" />
        <UsbCable active state="connected" />
        <UsbCable active vertical />
      </Row>
    </Box>
  )
}

const Row = ({ children }: { children: ReactNode }) => (
  <div style={{ display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: 32 }}>{children}</div>
)

import { useState } from 'react'
import { Box } from '../layout/box.tsx'
import { Text } from '../layout/text.tsx'
import { BigSpinner } from './big-spinner.tsx'
import { DeviceBlocker, useDeviceBlocked } from './device-blocker.ts'
import { LottieAnimation } from './lottie-animation.tsx'

export const BigSpinners = () => (
  <Box horizontal gap={24} alignItems="center">
    <BigSpinner />
    <BigSpinner size={64} isRotating={false} />
  </Box>
)

/** A disc that grows and shrinks again, for two seconds. */
const animation = {
  v: '5.7.0',
  fr: 30,
  ip: 0,
  op: 60,
  w: 200,
  h: 100,
  layers: [
    {
      ty: 4,
      ip: 0,
      op: 60,
      st: 0,
      ks: {
        p: { a: 0, k: [100, 50, 0] },
        s: {
          a: 1,
          k: [
            { t: 0, s: [40, 40, 100], i: { x: [0.5], y: [1] }, o: { x: [0.5], y: [0] } },
            { t: 30, s: [90, 90, 100], i: { x: [0.5], y: [1] }, o: { x: [0.5], y: [0] } },
            { t: 60, s: [40, 40, 100] },
          ],
        },
      },
      shapes: [
        { ty: 'el', p: { a: 0, k: [0, 0] }, s: { a: 0, k: [100, 100] } },
        { ty: 'fl', c: { a: 0, k: [0.55, 0.31, 0.75, 1] }, o: { a: 0, k: 100 } },
      ],
    },
  ],
}

const loadAnimation = async () => ({ default: animation })

export const Animations = () => (
  <Box horizontal gap={24}>
    <LottieAnimation animation={animation} width={120} />
    <LottieAnimation animation={loadAnimation} width={80} height={80} align={[0.5, 0.5]} />
  </Box>
)

export function Blocker() {
  const [isWorking, setWorking] = useState(false)
  const isBlocked = useDeviceBlocked()
  return (
    <Box horizontal gap={16} alignItems="center">
      <button type="button" onClick={() => setWorking(!isWorking)}>
        {isWorking ? 'Finish' : 'Start'} an exchange with the device
      </button>
      {isWorking && <DeviceBlocker />}
      <Text>{isBlocked ? 'Drawers stay open' : 'Drawers can close'}</Text>
    </Box>
  )
}

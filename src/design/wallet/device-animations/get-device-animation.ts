import type { DeviceModelId } from '#core/device-models/device-model.ts'
import type { AnimationData } from '../../older/motion/use-lazy-animation.ts'
import { palette, type Scheme } from '../../palette.ts'
import { type DeviceBody, deviceBodies } from './device-bodies.ts'
import {
  type DeviceAnimationKey,
  type DeviceScene,
  deviceScenes,
  SCENE_SECONDS,
  type SceneColors,
} from './device-scenes.ts'
import {
  box,
  disc,
  FRAMES_PER_SECOND,
  fill,
  group,
  line,
  type Motion,
  type Shape,
  stroke,
  type Value,
} from './lottie-shapes.ts'

export type { DeviceAnimationKey } from './device-scenes.ts'

const drawn = new Map<string, AnimationData>()

/** What the user sees and does on the device, for the animation player. The same object each time. */
export function getDeviceAnimation(
  modelId: DeviceModelId,
  theme: Scheme,
  key: DeviceAnimationKey,
): AnimationData {
  const name = `${modelId} ${theme} ${key}`
  const animation = drawn.get(name) ?? draw(deviceBodies[modelId], theme, deviceScenes[key])
  drawn.set(name, animation)
  return animation
}

const WIDTH = 300
const getHeight = ({ size }: DeviceBody) => size[1] + 32
const frames = SCENE_SECONDS * FRAMES_PER_SECOND

type Colors = SceneColors & { frame: string }

function draw(body: DeviceBody, theme: Scheme, scene: DeviceScene): AnimationData {
  const { grey, purple } = palette[theme]
  const colors: Colors = {
    accent: purple[600],
    soft: grey[400],
    ink: grey[700],
    page: grey['050'],
    frame: grey[100],
  }
  const shapes = [
    ...(scene.isQuestion && !body.buttons ? [drawTouch(body, colors)] : []),
    group(scene.draw(colors), { at: body.screen.at, scale: body.buttons ? 100 : 95 }),
    group(
      [box(body.screen.size, body.screen.radius), fill(colors.page), stroke(colors.soft, 1.5)],
      {
        at: body.screen.at,
      },
    ),
    ...drawButtons(body, colors, scene),
    group([box(body.size, body.radius), fill(colors.frame), stroke(colors.ink)]),
    ...(scene.isPlugged ? [drawCable(body, colors)] : []),
  ]
  const height = getHeight(body)
  const still = { a: 0, k: [WIDTH / 2, height / 2, 0] }
  const layer = { ty: 4, ip: 0, op: frames, st: 0, ks: { p: still }, shapes }
  return {
    v: '5.7.0',
    fr: FRAMES_PER_SECOND,
    ip: 0,
    op: frames,
    w: WIDTH,
    h: height,
    layers: [layer],
  }
}

/** The user says yes: with both buttons, or with a finger on the screen. */
const isPressed = (rest: Value, pressed: Value): Motion => ({
  at: [
    [1.4, rest],
    [1.7, pressed],
    [2.1, pressed],
    [2.4, rest],
  ],
})

function drawButtons({ buttons = [] }: DeviceBody, colors: Colors, { isQuestion }: DeviceScene) {
  return buttons.map(({ at: [x, y], size, radius }) => {
    // The player writes into shapes: each stands in one place only.
    const button = () => box(size, radius)
    const shapes = [
      group([button(), fill(colors.accent)], { opacity: isQuestion ? isPressed(0, 100) : 0 }),
      group([button(), fill(colors.soft), stroke(colors.ink)]),
    ]
    const isOnEdge = y !== 0
    return group(shapes, { at: isQuestion && isOnEdge ? isPressed([x, y], [x, y + 3]) : [x, y] })
  })
}

function drawTouch({ screen: { at, size } }: DeviceBody, colors: Colors): Shape {
  const bottom: [number, number] = [at[0], at[1] + size[1] / 2 - 24]
  const finger = { opacity: isPressed(0, 60), scale: isPressed(40, 100) }
  const button = box([size[0] - 28, 20], 10)
  return group(
    [group([disc(30), fill(colors.accent)], finger), group([button, fill(colors.ink)])],
    {
      at: bottom,
    },
  )
}

function drawCable({ size: [width] }: DeviceBody, { ink, soft }: Colors): Shape {
  const plugged = -width / 2 - 8
  return group(
    [
      group([box([16, 14], 2), fill(soft), stroke(ink)]),
      group([box([22, 20], 4), fill(ink)], { at: [-18, 0] }),
      group([line([-60, 0], [-28, 0]), stroke(ink, 4)]),
    ],
    {
      at: {
        at: [
          [0.1, [plugged - 20, 0]],
          [0.6, [plugged, 0]],
          [2.7, [plugged, 0]],
          [2.95, [plugged - 20, 0]],
        ],
      },
    },
  )
}

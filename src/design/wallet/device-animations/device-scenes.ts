import { box, disc, fill, group, line, type Shape, stroke, upTo } from './lottie-shapes.ts'

export type SceneColors = { accent: string; soft: string; ink: string; page: string }

/** What happens on the device's screen. Each scene takes three seconds and looks right at rest. */
export type DeviceScene = {
  /** Around the centre of the screen, about 90 wide and 30 high. */
  draw(colors: SceneColors): Shape[]
  /** The user answers a question on the device. */
  isQuestion?: boolean
  /** The cable is plugged in first. */
  isPlugged?: boolean
}

export const SCENE_SECONDS = 3

const pin: DeviceScene = {
  draw: ({ accent, soft }) =>
    [-27, -9, 9, 27].map((x, index) => {
      const entered = 0.4 + index * 0.4
      return group(
        [
          group([disc(9), fill(accent)], {
            scale: {
              at: [
                [entered, 0],
                [entered + 0.25, 100],
                [2.7, 100],
                [2.95, 0],
              ],
            },
          }),
          group([disc(9), stroke(soft)]),
        ],
        { at: [x, 0] },
      )
    }),
}

const progress: DeviceScene = {
  draw: ({ accent, soft }) => [
    group([
      line([-32, 0], [32, 0]),
      upTo({
        at: [
          [0, 12],
          [2.6, 100],
        ],
      }),
      stroke(accent, 6),
    ]),
    group([line([-32, 0], [32, 0]), stroke(soft, 6)]),
  ],
}

const success: DeviceScene = {
  draw: ({ accent, page }) => [
    group([
      line([-6, 0], [-1.5, 4.5], [6.5, -4.5]),
      upTo({
        at: [
          [0, 100],
          [0.05, 0],
          [0.7, 100],
        ],
      }),
      stroke(page, 2.5),
    ]),
    group([disc(28), fill(accent)]),
  ],
}

const question = (drawSymbol: (colors: SceneColors) => Shape[]): DeviceScene => ({
  isQuestion: true,
  draw: colors => [
    group(drawSymbol(colors), { at: [-26, 0] }),
    group([line([-6, -5], [36, -5]), stroke(colors.ink, 3)]),
    group([line([-6, 5], [20, 5]), stroke(colors.soft, 3)]),
  ],
})

const app = question(({ accent }) => [group([box([20, 20], 6), fill(accent)])])

const leave = question(({ accent }) => [
  group([line([-4, -4], [4, 4]), stroke(accent)]),
  group([line([4, -4], [-4, 4]), stroke(accent)]),
  group([box([20, 20], 6), stroke(accent)]),
])

const permission = question(({ accent }) => [
  group([box([18, 13], 3), fill(accent)], { at: [0, 4] }),
  group([box([10, 16], 5), stroke(accent)], { at: [0, -2] }),
])

const review = question(({ accent, page }) => [
  group([line([-4, -3], [4, -3]), stroke(page)]),
  group([line([-4, 2], [1, 2]), stroke(page)]),
  group([box([17, 21], 3), fill(accent)]),
])

const goOn = question(({ accent, page }) => [
  group([line([-2, -4.5], [2.5, 0], [-2, 4.5]), stroke(page, 2.5)]),
  group([disc(21), fill(accent)]),
])

const picture: DeviceScene = {
  draw: ({ accent, soft, ink }) => [
    group([line([-22, 12], [-8, -4], [2, 7], [9, 0], [22, 12]), stroke(accent, 3)], {
      opacity: {
        at: [
          [0.2, 0],
          [1, 100],
          [2.6, 100],
          [2.95, 0],
        ],
      },
    }),
    group([disc(7), fill(ink)], {
      at: {
        at: [
          [0.4, [10, 8]],
          [1.4, [10, -8]],
        ],
      },
    }),
    group([box([56, 36], 5), stroke(soft)]),
  ],
}

export const deviceScenes = {
  enterPinCode: pin,
  'power-and-unlock': pin,
  plugAndPinCode: { ...pin, isPlugged: true },
  openApp: app,
  quitApp: leave,
  allowManager: permission,
  verify: review,
  sign: review,
  continue: goOn,
  installLoading: progress,
  firmwareUpdating: progress,
  choosePicture: picture,
  connectionSuccess: success,
  onboardingSuccess: success,
} satisfies Record<string, DeviceScene>

export type DeviceAnimationKey = keyof typeof deviceScenes

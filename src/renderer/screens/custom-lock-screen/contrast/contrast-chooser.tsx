import { useEffect, useEffectEvent, useState } from 'react'
import { getScreenSpecs, type LockScreenModelId } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ImageProcessingError } from '../picture-errors.ts'
import type { CroppedImage } from '../picture-steps.ts'
import { CustomLockScreenDevicePreview } from '../preview/custom-lock-screen-device-preview.tsx'
import { hexImageToPreview } from '../preview/hex-image-to-preview.ts'
import { createCanvas } from '../preview/picture-canvas.ts'
import { type DitheringConfig, ditherPicture } from './dither-picture.ts'

export type ContrastResult = {
  rawResult: { hexData: string }
  previewResult: { imageBase64DataUri: string }
}

type Choice = { name: 'soft' | 'natural' | 'strong' | 'stark'; config: DitheringConfig }

const choices: Choice[] = [
  { name: 'soft', config: { contrastValue: 0.7, ditheringAlgorithm: 'floyd-steinberg' } },
  { name: 'natural', config: { contrastValue: 1, ditheringAlgorithm: 'floyd-steinberg' } },
  { name: 'strong', config: { contrastValue: 1.4, ditheringAlgorithm: 'atkinson' } },
  { name: 'stark', config: { contrastValue: 2, ditheringAlgorithm: 'reduced-atkinson' } },
]
const NATURAL = 1

type Props = {
  src: CroppedImage
  deviceModelId: LockScreenModelId
  setLoading(isLoading: boolean): void
  onResult(result: ContrastResult): void
  onError(error: Error): void
  onDitheringConfigChanged(config: DitheringConfig): void
}

/** Shows the picture in the greys of the device, in several contrasts to choose from. */
export function ContrastChooser(props: Props) {
  const { src, deviceModelId } = props
  const { t } = useTranslation()
  const [results, setResults] = useState<ContrastResult[]>([])
  const [selected, setSelected] = useState(NATURAL)

  const choose = useEffectEvent((index: number, [...all]: ContrastResult[] = results) => {
    const [choice, result] = [choices[index], all[index]]
    if (!choice || !result) return
    setSelected(index)
    props.onDitheringConfigChanged(choice.config)
    props.onResult(result)
    props.setLoading(false)
  })
  const fail = useEffectEvent((cause: unknown) =>
    props.onError(new ImageProcessingError(undefined, {}, { cause })),
  )
  useEffect(() => {
    let isWanted = true
    drawChoices(src, deviceModelId).then(
      drawn => {
        if (!isWanted) return
        setResults(drawn)
        choose(NATURAL, drawn)
      },
      error => isWanted && fail(error),
    )
    return () => {
      isWanted = false
    }
  }, [src, deviceModelId])

  return (
    <>
      <CustomLockScreenDevicePreview
        deviceModelId={deviceModelId}
        source={results[selected]?.previewResult.imageBase64DataUri}
      />
      <div role="radiogroup" aria-label={t('customImage.contrast.label')} className="flex gap-12">
        {choices.map(({ name }, index) => (
          <label
            key={name}
            className="flex cursor-pointer flex-col items-center gap-4 body-3 text-muted has-checked:text-base"
          >
            <input
              type="radio"
              name="contrast"
              className="peer sr-only"
              checked={index === selected}
              onChange={() => choose(index)}
            />
            <span
              className={cn(
                'h-80 w-64 overflow-hidden rounded-sm bg-muted outline-offset-2 outline-focus peer-focus-visible:outline-2',
                index === selected && 'ring-2 ring-active',
              )}
            >
              {results[index] && (
                <img
                  alt=""
                  src={results[index].previewResult.imageBase64DataUri}
                  className="size-full object-cover"
                />
              )}
            </span>
            {t(`customImage.contrast.${name}`)}
          </label>
        ))}
      </div>
    </>
  )
}

async function drawChoices(
  src: CroppedImage,
  deviceModelId: LockScreenModelId,
): Promise<ContrastResult[]> {
  const picture = new Image()
  picture.src = src.imageBase64DataUri
  await picture.decode()
  const { width, height } = src
  const { context } = createCanvas(src)
  if (!context) throw new Error('Context is null')
  context.drawImage(picture, 0, 0)
  const pixels = context.getImageData(0, 0, width, height)
  const { bitsPerPixel } = getScreenSpecs(deviceModelId)
  return choices.map(({ config }) => {
    const hexData = ditherPicture(pixels, config, bitsPerPixel)
    const previewResult = hexImageToPreview({ hexData, width, height, bitsPerPixel })
    return { rawResult: { hexData }, previewResult }
  })
}

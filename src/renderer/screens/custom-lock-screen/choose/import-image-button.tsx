import type { ChangeEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { buttonClasses } from '#design/norva/controls/button-classes.ts'
import { Upload } from '#design/norva/icons/icon-set.tsx'
import { ImageIncorrectFileTypeError, ImageLoadFromFileError } from '../picture-errors.ts'
import type { ImportedPicture } from '../picture-steps.ts'
import { readAsDataUri } from './read-as-data-uri.ts'

export const CUSTOM_IMAGE_ACCEPTED_TYPES = [
  'image/jpeg',
  'image/png',
  'image/bmp',
  'image/tiff',
  'image/heif',
  'image/heic',
]

type Props = {
  setLoading(isLoading: boolean): void
  onResult(picture: ImportedPicture): void
  onError(error: Error): void
  onClick?(): void
}

export function ImportImageButton({ setLoading, onResult, onError, onClick }: Props) {
  const { t } = useTranslation()

  async function read(event: ChangeEvent<HTMLInputElement>) {
    const [file] = event.target.files ?? []
    event.target.value = '' // the same file can be chosen again
    if (!file) return
    if (!CUSTOM_IMAGE_ACCEPTED_TYPES.includes(file.type)) {
      return onError(new ImageIncorrectFileTypeError())
    }
    setLoading(true)
    try {
      onResult({ imageBase64DataUri: await readAsDataUri(file) })
    } catch (cause) {
      onError(new ImageLoadFromFileError(undefined, {}, { cause }))
    }
  }

  return (
    <label
      className={`${buttonClasses({ appearance: 'base' })} gap-8 px-16 py-12 body-1-semi-bold has-focus-visible:outline-2`}
    >
      <Upload size={20} />
      {t('customImage.steps.choose.upload')}
      <input
        type="file"
        className="sr-only"
        accept={CUSTOM_IMAGE_ACCEPTED_TYPES.join(', ')}
        onClick={() => onClick?.()}
        onChange={event => void read(event)}
      />
    </label>
  )
}

import { defineError } from '#core/errors/typed-error.ts'

export const ImageLoadFromFileError = defineError('ImageLoadFromFileError')
export const ImageIncorrectFileTypeError = defineError('ImageIncorrectFileTypeError')
export const ImageDownloadError = defineError('ImageDownloadError')
/** The picture cannot be drawn: the file is damaged, or in a form that the browser does not know. */
export const ImageCropError = defineError('ImageCropError')
export const ImageProcessingError = defineError('ImageProcessingError')

import { ImageDownloadError } from '../picture-errors.ts'

export function readAsDataUri(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.onerror = () => reject(reader.error)
    reader.onload = () => {
      if (typeof reader.result === 'string') resolve(reader.result)
      else reject(new Error(`reader.result is not a string: ${typeof reader.result}`))
    }
    reader.readAsDataURL(file)
  })
}

export async function fetchImageAsDataUri(imageUrl: string): Promise<string> {
  const response = await fetch(imageUrl)
  if (response.status !== 200) throw new ImageDownloadError()
  return readAsDataUri(await response.blob())
}

const addresses: string[] = []

/** For modules that know on loading which pictures their screens will show. */
export function registerPreloadImages(images: string | string[]): void {
  addresses.push(...[images].flat())
}

/** Resolves when every registered picture has arrived, or has failed to. */
export async function preloadImages(): Promise<void> {
  await Promise.all(addresses.map(load))
}

function load(address: string): Promise<void> {
  return new Promise(resolve => {
    const image = new Image()
    image.onload = () => resolve()
    image.onerror = () => resolve()
    image.src = address
  })
}

import { buildGallery } from './gallery-files.mjs'

await buildGallery(process.argv[2] ?? 'dist/gallery')

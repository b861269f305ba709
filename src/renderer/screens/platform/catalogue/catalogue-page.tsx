import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { CatalogueScreen } from './catalogue-screen.tsx'
import { FlatCatalogueScreen } from './flat-catalogue-screen.tsx'

export default function CataloguePage() {
  return useFeature('flatCatalogue').enabled ? <FlatCatalogueScreen /> : <CatalogueScreen />
}

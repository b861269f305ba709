import { createInstance } from 'i18next'
import { initReactI18next } from 'react-i18next'

const files = import.meta.glob<Record<string, string>>('../../**/texts.en.json', {
  eager: true,
  import: 'default',
})

/** The English texts of every room, under flat keys. */
export const galleryTexts = createInstance()
galleryTexts.use(initReactI18next).init({
  lng: 'en',
  resources: { en: { translation: Object.assign({}, ...Object.values(files)) } },
  keySeparator: false,
  nsSeparator: false,
  interpolation: { escapeValue: false },
})

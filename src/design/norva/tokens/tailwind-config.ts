import { createColorTable } from './color-tokens.ts'
import { createPreset } from './preset.ts'

export default { plugins: createPreset(createColorTable('taliso-kova')) }

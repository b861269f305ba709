import { behaviourEnvs } from './definitions/behaviour.ts'
import { chainEnvs } from './definitions/chains.ts'
import { developmentEnvs } from './definitions/development.ts'
import { serviceEnvs } from './definitions/services.ts'

export const envDefinitions = {
  ...behaviourEnvs,
  ...serviceEnvs,
  ...chainEnvs,
  ...developmentEnvs,
}

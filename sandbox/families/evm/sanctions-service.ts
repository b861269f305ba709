import { jsonService } from '../../service.ts'

/** Nobody may pay it. */
export const SANCTIONED_ADDRESS = '0x5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a5a'

export const sanctionsService = jsonService('sanctions', { '/list': () => [SANCTIONED_ADDRESS] })

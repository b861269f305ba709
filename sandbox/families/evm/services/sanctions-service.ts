import { jsonService } from '../../../service.ts'

/** Nobody may pay it. */
export const SANCTIONED_ADDRESS = '0x5a5A5a5a5A5a5a5a5a5A5a5A5A5a5a5A5A5A5A5A'

export const sanctionsService = jsonService('sanctions', { '/list': () => [SANCTIONED_ADDRESS] })

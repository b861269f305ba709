import { getWindowBridge } from './window-bridge.ts'

const readOs = () => getWindowBridge().bootstrap.os

export const getOsPlatform = () => readOs().platform
export const getOsType = () => readOs().type
export const getOsHostname = () => readOs().hostname
export const getOsRelease = () => readOs().release

export const getDistributionChannel = () => getWindowBridge().bootstrap.distributionChannel

/** Class and instruction, with P1 and P2 where they never vary. */
export type Instruction = { cla: number; ins: number; p1: number; p2: number }

const osInstruction = (cla: number, ins: number): Instruction => ({ cla, ins, p1: 0, p2: 0 })

/** Commands that the device's system answers, whatever app is open. */
export const systemInstructions = {
  /** Reply: format 1, name, version and flags, each after its length byte. */
  getAppAndVersion: osInstruction(0xb0, 0x01),
  loadCertificate: osInstruction(0xb0, 0x06),
  closeApp: osInstruction(0xb0, 0xa7),
}

/** Commands of the dashboard. An open app refuses them. */
export const dashboardInstructions = {
  /**
   * Reply: target id (4 bytes), then each after its length byte: version, flags, MCU version,
   * bootloader version, hardware version, language id, recovery state.
   */
  getOsVersion: osInstruction(0xe0, 0x01),
  /** P2: the toggle value. */
  toggleEarlyCheck: osInstruction(0xe0, 0x03),
  openApp: osInstruction(0xe0, 0xd8),
  renameContact: osInstruction(0xe0, 0x2e),

  createPicture: osInstruction(0xe0, 0x60),
  writePicture: osInstruction(0xe0, 0x61),
  commitPicture: osInstruction(0xe0, 0x62),
  removePicture: osInstruction(0xe0, 0x63),
  getPictureSize: osInstruction(0xe0, 0x64),
  getPictureHash: osInstruction(0xe0, 0x66),
}

/** Unverified: these codes, which only the emulated device answers. */
export const unverifiedInstructions = {
  /** Reply: percentage (1 byte), then 1 while it charges. */
  getBattery: osInstruction(0xe0, 0x10),
  /** Data and reply: the name in UTF-8. */
  getDeviceName: osInstruction(0xe0, 0xd2),
  setDeviceName: osInstruction(0xe0, 0xd4),
  /** Data: offset (4 bytes) and length (1 byte) of the part to read. */
  readPicture: osInstruction(0xe0, 0x65),
  /**
   * Data: the app's name. Reply: size of its data (4 bytes), data version (4 bytes), 1 when it has
   * settings, 1 when it has data, then the 32-byte hash of the data.
   */
  getAppDataInfo: osInstruction(0xe0, 0x6a),
  /** Data: none. Reply: the next part of the data that `getAppDataInfo` named; empty at the end. */
  readAppData: osInstruction(0xe0, 0x6b),
  /** Data: size (4 bytes) and name of the app. */
  startAppDataRestore: osInstruction(0xe0, 0x6c),
  writeAppData: osInstruction(0xe0, 0x6d),
  commitAppData: osInstruction(0xe0, 0x6e),
}

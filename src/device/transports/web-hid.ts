/** The part of the WebHID interface that we use, so that the desktop shell or a test can supply it. */
export type WebHid = EventTarget & {
  /** The same object for a device for as long as it is plugged in. */
  getDevices(): Promise<WebHidDevice[]>
}

/** Of the events `connect` and `disconnect`. */
export type HidEvent = { device: WebHidDevice }

export type WebHidDevice = EventTarget & {
  readonly productId: number
  readonly productName: string
  readonly opened: boolean
  open(): Promise<void>
  close(): Promise<void>
  sendReport(reportId: number, data: Uint8Array<ArrayBuffer>): Promise<void>
}

/** Of the event `inputreport`. */
export type HidReportEvent = { data: DataView }

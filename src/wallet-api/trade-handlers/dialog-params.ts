import { withoutRecipient } from '../custom/deeplink-handler.ts'
import { validateDialogLinkUrl } from './dialog-link.ts'

export type InfoDialog = { title: string; message: string; linkText?: string; linkHref?: string }

const confirmationIcons = ['info', 'warning', 'success', 'withdraw'] as const
export type ConfirmationDialog = {
  title: string
  description: string
  ctaLabel: string
  icon?: (typeof confirmationIcons)[number]
}

const menuIcons = ['deposit', 'withdraw'] as const
export type MenuOption = { id: string; label: string; icon: (typeof menuIcons)[number] }
const MOST_OPTIONS = 5

type Params = Record<string, unknown>

export function readInfoDialog(params: Params | undefined, trustedHosts: string[]): InfoDialog {
  const method = 'custom.dialog.info'
  if (!params) throw new Error(`Missing params for ${method}`)
  const { linkText, linkHref } = params
  const [title, message] = [readText(params.title), readText(params.message)]
  if (!title || !message) {
    throw invalid(method, "expected non-empty string 'title' and 'message'.", TypeError)
  }
  if (linkText != null && typeof linkText !== 'string') {
    throw invalid(method, "'linkText' must be a string when provided.")
  }
  if (linkHref != null && typeof linkHref !== 'string') {
    throw invalid(method, "'linkHref' must be a string when provided.")
  }
  if (linkHref && !validateDialogLinkUrl(linkHref, trustedHosts)) {
    throw invalid(method, "'linkHref' is not an allowed URL.")
  }
  const link = linkText?.trim()
  return {
    title,
    message,
    ...(link && { linkText: link }),
    ...(linkHref && { linkHref: withoutRecipient(linkHref) }),
  }
}

export function readConfirmationDialog(params: unknown): ConfirmationDialog {
  const method = 'custom.dialog.confirmation'
  if (!isObject(params)) throw invalid(method, 'params are required.')
  const { icon } = params
  const texts = [params.title, params.description, params.ctaLabel].map(readText)
  if (texts.includes(undefined)) {
    throw invalid(method, "'title', 'description' and 'ctaLabel' must be strings.", TypeError)
  }
  const [title, description, ctaLabel] = texts
  if (!title || !description || !ctaLabel) {
    throw invalid(method, "'title', 'description' and 'ctaLabel' must be non-empty.")
  }
  if (icon != null && !isOneOf(confirmationIcons, icon)) {
    throw invalid(method, `'icon' must be one of ${confirmationIcons.join(', ')} when provided.`)
  }
  return { title, description, ctaLabel, ...(icon != null && { icon }) }
}

export function readMenuOptions(params: unknown): MenuOption[] {
  const method = 'custom.dialog.menu'
  if (!isObject(params) || !Array.isArray(params.options)) {
    throw invalid(method, "'options' must be an array.", TypeError)
  }
  const { length } = params.options
  if (length < 1 || length > MOST_OPTIONS) {
    throw invalid(method, `'options' must contain between 1 and ${MOST_OPTIONS} items.`)
  }
  const options = params.options.map(option => readMenuOption(method, option))
  if (new Set(options.map(({ id }) => id)).size < length) {
    throw invalid(method, "option 'id' values must be unique.")
  }
  return options
}

function readMenuOption(method: string, option: unknown): MenuOption {
  if (!isObject(option)) throw invalid(method, 'each option must be an object.', TypeError)
  const [id, label] = [readText(option.id), readText(option.label)]
  if (id === undefined || label === undefined) {
    throw invalid(method, "option 'id' and 'label' must be strings.", TypeError)
  }
  if (!id || !label) throw invalid(method, "option 'id' and 'label' must be non-empty.")
  if (!isOneOf(menuIcons, option.icon)) {
    throw invalid(method, `option 'icon' must be one of ${menuIcons.join(', ')}.`)
  }
  return { id, label, icon: option.icon }
}

function invalid(method: string, reason: string, Kind: ErrorConstructor = Error): Error {
  return new Kind(`Invalid params for ${method}: ${reason}`)
}

const readText = (value: unknown) => (typeof value === 'string' ? value.trim() : undefined)
const isObject = (value: unknown): value is Params => typeof value === 'object' && value !== null

function isOneOf<Value>(values: readonly Value[], value: unknown): value is Value {
  return values.includes(value as Value)
}

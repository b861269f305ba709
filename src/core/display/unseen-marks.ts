/** Blanks, and marks that nobody sees: they are copied along from web pages and messages. */
const unseen = '[\\s\\u200b-\\u200f\\u202a-\\u202e\\u2060-\\u2069]+'
const unseenEnds = new RegExp(`^${unseen}|${unseen}$`, 'g')
const unseenAnywhere = new RegExp(unseen, 'g')

/** What stands within a text may belong to it: emoji are made with such marks. */
export const trimUnseen = (text: string): string => text.replace(unseenEnds, '')

/** For what has none, such as addresses. */
export const withoutUnseen = (text: string): string => text.replace(unseenAnywhere, '')

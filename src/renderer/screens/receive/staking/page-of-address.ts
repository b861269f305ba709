/** The screen behind the dialog, as its address names it: "#/account/1" is "account/1". */
export function getPageOfAddress(hash = window.location.hash): string {
  return hash
    .split('/')
    .filter(part => part && part !== '#')
    .join('/')
}

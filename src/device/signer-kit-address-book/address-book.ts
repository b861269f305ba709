/** The contacts whose addresses the device confirmed. Proofs and handles are hexadecimal. */
export type AddressBook = {
  contactGroups: readonly {
    contactName: string
    groupHandle: string
    hmacProof: string
    externalAddresses: readonly {
      address: string
      /** Its label. */
      scope: string
      hmacRest: string
      blockchainFamily: string
      chainId: string | number
    }[]
  }[]
}

let readBook: () => AddressBook | undefined = () => undefined

/** The contacts are kept above this room, which signs for their addresses. */
export function setAddressBookSource(read: () => AddressBook | undefined): void {
  readBook = read
}

export function getAddressBook(): AddressBook | undefined {
  return readBook()
}

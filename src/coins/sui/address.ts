/** The chain's library takes those without "0x", too: accounts on other networks, whose keys nobody has here. */
export const isSuiAddress = (text: string): boolean => /^0x[0-9a-f]{64}$/i.test(text)

import { address } from '@solana/kit'

export const STAKE_PROGRAM = address('Stake11111111111111111111111111111111111111')
export const VOTE_PROGRAM = address('Vote111111111111111111111111111111111111111')
export const TOKEN_2022_PROGRAM = address('TokenzQdBNbLqP5VEhdkAS6EPFLC1PHnBqCXEpPxuEb')
export const MEMO_PROGRAM = address('MemoSq4gqABAXKb96qnH8TysNcWxMyWCqXgDLGmfcHr')

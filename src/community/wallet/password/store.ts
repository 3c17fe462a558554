import { defineStore } from 'pinia'
import { memberRef } from '@/community/store'

/** The proof that the member has entered the current pay password. It stays out of addresses and storage. */
export const usePasswordProof = defineStore('payPasswordProof', () => ({ ticket: memberRef(() => '') }))

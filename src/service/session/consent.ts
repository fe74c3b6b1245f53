import { native } from '../native/native'

const KEY = 'agreementPrivacy'
/** Stored when the user agrees to the privacy terms. Nothing is stored for a refusal. */
export const ACCEPT = 'accept'

export const getAgreementValue = async () =>
  (await native.preferences.get({ key: KEY }).catch(() => undefined))?.value ?? null // then they are asked

export const setAgreementValue = (value: string) => native.preferences.set({ key: KEY, value })

import { seedAccounts } from './seed/accounts.ts'

/** The demo's data, made afresh at each call, so that dates can count from now. Each area has its share. */
export const seed = () => ({
  ...seedAccounts(),
})
export type Db = ReturnType<typeof seed>

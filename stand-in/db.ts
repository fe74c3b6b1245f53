import { seedAccounts } from './seed/accounts.ts'
import { seedTenants } from './seed/tenants.ts'

/** The demo's data, made afresh at each call, so that dates can count from now. Each area has its share. */
export const seed = () => ({
  ...seedAccounts(),
  ...seedTenants(),
})
/** Plain data only, as JSON can hold it. */
export type Db = ReturnType<typeof seed>

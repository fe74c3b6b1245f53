import type { Db } from './db.ts'

/** Which site an address belongs to: a college's at "art." + `domain`, else the main one at `domain`. */
export function readSite({ tenants }: Pick<Db, 'tenants'>, { host, hostname }: URL) {
  const tenant = tenants.find(({ identifier }) => host.startsWith(`${identifier}.`))
  const cut = tenant ? tenant.identifier.length + 1 : 0
  const domain = hostname.slice(cut)
  return {
    tenant,
    domain: host.slice(cut), // with the port
    /** Browsers share cookies between sites only below a domain of two labels, such as "zentova.localhost". */
    cookieDomain: /\.[a-z]+$/.test(domain) ? domain : undefined,
    /** Whether an address may be led to with somebody's sign-in. */
    isOwn(address: string) {
      const target = URL.canParse(address) && new URL(address)
      return !!target && /^https?:$/.test(target.protocol) && `.${target.hostname}`.endsWith(`.${domain}`)
    },
  }
}

/** Colleges with a site of their own, at `identifier` + "." + the platform's domain. */
export const seedTenants = () => ({
  tenants: [
    { id: 101, identifier: 'art', name: '江南艺术学院', logo: 'tenant/art.svg' },
    { id: 102, identifier: 'tech', name: '滨海理工学院', logo: 'tenant/tech.svg' },
  ],
})

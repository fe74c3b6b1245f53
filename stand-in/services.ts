import type { Hubs } from './attachHubs.ts'
import type { Routes } from './route.ts'
import { accountRoutes } from './routes/accountRoutes.ts'
import { identityRoutes } from './routes/identityRoutes.ts'
import { siteRoutes } from './routes/siteRoutes.ts'

/** The platform's HTTP services by base path. Each area adds its table. */
export const services: Record<string, Routes> = {
  '/api-v2': { ...accountRoutes, ...identityRoutes },
  '': siteRoutes,
}

/** The platform's real-time hubs by path. */
export const hubs: Hubs = {}

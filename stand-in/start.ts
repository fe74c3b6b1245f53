import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { startStandIn } from './startStandIn.ts'

buildWhenChanged()
const server = await startStandIn(3100).catch(() => startStandIn()) // the port is taken: use a free one
console.log(`\nOpen ${server.origin} and sign in as one of:`)
console.table(server.db.accounts, ['nickName', 'userType', 'userName', 'password'])

import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { DEMO_PASSWORD } from './seed/accounts.ts'
import { startStandIn } from './startStandIn.ts'

buildWhenChanged()
const options = {
  sendSms: (phoneNumber: string, code: string) => console.log(`SMS to ${phoneNumber}: ${code}`),
}
const server = await startStandIn(3100, options).catch(() => startStandIn(0, options)) // the port is taken: use a free one
console.log(`\nOpen ${server.origin} and sign in as one of these, with the password ${DEMO_PASSWORD}`)
console.table(server.db.accounts.slice(0, 4), ['nickName', 'userType', 'userName', 'phoneNumber'])

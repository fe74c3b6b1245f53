/*
 * Builds the application when needed, starts the local platform and prints what a person needs to
 * try it out. The data come from a state file, and `--fresh` on the command line is handed on to
 * `keepState`. The same options object feeds the server and the lists below, so the printed
 * accounts, class codes and links are those the running server knows.
 */
import buildWhenChanged from '../scripts/buildWhenChanged.ts'
import { isRoomEnded } from './model/classes.ts'
import { keepState } from './keepState.ts'
import { DEMO_PASSWORD } from './seed/accounts.ts'
import { startStandIn } from './startStandIn.ts'

// `startStandIn` looks for `dist` once, while it starts, so a build that appears later isn't
// served until the next start.
buildWhenChanged()
const options = {
  ...keepState('.platform/state.json', process.argv.includes('--fresh')),
  // No message leaves the machine: the code is read off the console.
  sendSms: (phoneNumber: string, code: string) => console.log(`SMS to ${phoneNumber}: ${code}`),
}
/**
 * Whatever makes the first start fail leads to the second, where port 0 takes a free one; hence
 * the texts below use `origin`, not a fixed port.
 */
const { origin } = await startStandIn(3100, options).catch(() => startStandIn(0, options)) // 3100 may be taken

const roles = {
  lin: 'student',
  wang: 'teacher with two classes',
  chen: 'assistant',
  zhou: 'author of book 12',
  zhao: 'reviewer',
  xu: 'teacher, not certified yet',
  hao: 'teacher whose certification was refused',
  student41: 'student of a class that has ended',
}
/**
 * An account without an entry in `roles` yields an empty list, which `flatMap` drops.
 */
const accounts = options.db.accounts.flatMap(({ userName, nickName, phoneNumber }) => {
  const role = roles[userName as keyof typeof roles]
  return role ? { role, userName, password: DEMO_PASSWORD, phoneNumber, nickName } : []
})
console.log(`\nOpen ${origin} and sign in as one of these people:`)
console.table(accounts)
/**
 * Classes that have ended are left out of the codes offered.
 */
const classes = options.db.rooms.filter(room => !isRoomEnded(options.db, room))
const scanned = `${origin}/#/personal/certification?code=`
console.log(`Students join a class by its code: ${classes.map(({ name, code }) => `${name} ${code}`).join('，')}
Teachers without an account scan ${options.db.exclusiveLinks.map(({ code }) => `${scanned}${code}`).join(' ')} for their school
or ${options.db.bookInvites.map(({ code }) => `${scanned}${code}&type=threeinone`).join(' ')} for a book.
Teachers begin a lesson on ${origin}/desktop/ and steer it with a phone.
SMS codes appear here. What you do is kept; "npm start -- --fresh" begins anew.
To stay signed in while you switch between colleges, open ${origin.replace('//', '//zentova.')} instead.`)

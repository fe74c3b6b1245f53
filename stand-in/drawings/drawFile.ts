import type { Db } from '../db.ts'
import { findBook } from '../model/books.ts'
import { drawBanner } from './drawBanner.ts'
import { drawCertificate } from './drawCertificate.ts'
import { drawCover } from './drawCover.ts'
import { drawCollege, drawCollegeLogo, drawPortrait, drawIcon, drawPressLogo } from './drawEmblem.ts'
import { drawFigure } from './figures/drawFigure.ts'

type Draw = (db: Db, name: string) => string | undefined

const withPress =
  (draw: (name: string, icon: string) => string): Draw =>
  ({ presses }, id) => {
    const press = presses.find(one => one.id === Number(id))
    return press && draw(press.name, press.icon)
  }

/** The platform's pictures by the first part of their key, such as "cover/12.svg". */
const drawings: Record<string, Draw> = {
  cover: (db, id) => drawCover(db, findBook(db, id)),
  banner: (_, name) => drawBanner(name),
  press: withPress((_, icon) => drawIcon(icon)),
  presslogo: withPress(drawPressLogo),
  certificate: (db, id) => drawCertificate(db, findBook(db, id)),
  /** The sign in the head of a box: a hint, an explanation, a notice, a warning. */
  tip: (_, kind) => drawIcon({ explain: 'task-des', notice: 'warning', warn: 'error' }[kind] ?? 'r-text', 16),
  figure: (_, text) => drawFigure(text),
  portrait: (_, name) => drawPortrait(name),
  college({ organizations }, id) {
    const college = organizations.find(one => one.id === Number(id))
    return college && drawCollege(college.name)
  },
  tenant({ tenants }, identifier) {
    const college = tenants.find(one => one.identifier === identifier)
    return college && drawCollegeLogo(college.name)
  },
}

/** The drawing behind a file key; none for keys of other files. */
export function drawFile(db: Db, key: string) {
  const [, kind, name] = /^(\w+)\/(.+)\.svg$/.exec(key) ?? []
  return kind && name && Object.hasOwn(drawings, kind) ? drawings[kind]!(db, name) : undefined
}

/*
 * Hashes passwords with scrypt under a random salt, which is stored before the hash so that
 * isPassword can repeat the derivation.
 */
import { randomUUID, scryptSync, timingSafeEqual } from 'node:crypto'

const digest = (password: string, salt: string) => scryptSync(password, salt, 32)

export function hashPassword(password: string) {
  const salt = randomUUID()
  return `${salt}:${digest(password, salt).toString('hex')}`
}

export function isPassword(password: string, passwordHash: string) {
  const [salt, hash] = passwordHash.split(':')
  return !!salt && timingSafeEqual(digest(password, salt), Buffer.from(hash!, 'hex'))
}

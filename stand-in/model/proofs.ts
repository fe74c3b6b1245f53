import { randomUUID } from 'node:crypto'
import type { Db } from '../db.ts'
import { ApiError } from '../route.ts'
import type { Proof } from '../seed/accounts.ts'

/** A text that stands for a proof until it's used. */
export function issueProof({ proofs }: Db, proof: Proof) {
  const token = randomUUID()
  proofs[token] = proof
  return token
}

/** For steps that may be tried again: they delete the proof once they have succeeded. */
export function readProof<Part extends keyof Proof>({ proofs }: Db, token: string, part: Part) {
  const proof = proofs[token]
  if (!proof?.[part]) throw new ApiError(400, '授权已失效，请重新操作')
  return proof as Proof & Required<Pick<Proof, Part>>
}

/** For texts that hold once only, whatever comes of it. */
export function takeProof<Part extends keyof Proof>(db: Db, token: string, part: Part) {
  const proof = readProof(db, token, part)
  delete db.proofs[token]
  return proof
}

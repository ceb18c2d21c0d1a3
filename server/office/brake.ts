import { hash } from 'node:crypto'
import { isIPv6 } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { hashesWaiting, longestQueue } from './hashes'
import { log } from './log'
import { refuse } from './refusals'

/** Who says that he knows a password */
export interface Attempt {
  /** The login name that he gives, and the user who has it, if anybody does */
  dlm: string
  yhm?: string
  address: string
  /** What speaks for him: he comes from the phone on which that user signed in last, or has his session. */
  knownBy?: 'phone' | 'session'
}

/** So many tries at once for each key, and then one more each time that `every` milliseconds have passed. */
class Allowance {
  /** When each key will have all its tries again */
  private readonly whole = new Map<string, number>()
  private swept = 0

  constructor(
    private readonly atOnce: number,
    private readonly every: number,
  ) {}

  /** Milliseconds until the key's next try */
  wait(key: string): number {
    return Math.max(0, this.owed(key) - (this.atOnce - 1) * this.every)
  }

  /** Uses tries up, or gives them back. */
  use(key: string, tries: number) {
    const now = performance.now()
    this.whole.set(key, now + this.owed(key) + tries * this.every)
    if (now - this.swept < 60_000) return
    this.swept = now
    for (const [other, at] of this.whole) if (at <= now) this.whole.delete(other)
  }

  private owed(key: string): number {
    return Math.max(0, (this.whole.get(key) ?? 0) - performance.now())
  }
}

/** How long an attempt may be kept waiting, before it is rather refused */
const longestWait = 10_000

/**
 * Slows the guessing of passwords down. Only wrong ones count. A user's own phone and his session each have an
 * allowance for themselves, so nobody can lock him out there. All others share those of the name and of their
 * address; one address alone can't use up that of a name.
 */
export class Brake {
  private readonly ofKnown = new Allowance(10, 60_000)
  private readonly ofNameAtAddress = new Allowance(10, 60_000)
  private readonly ofName = new Allowance(30, 30_000)
  /** Hundreds of honest people may share an address: its next try is never far, and is waited for. */
  private readonly ofAddress = new Allowance(200, 1000)

  /** Tells whether the password is right, or refuses to look: "PF:" with the seconds to wait, "FM" when busy. */
  async check(attempt: Attempt, isRight: () => Promise<boolean>): Promise<boolean> {
    // Never the name as it was typed: it may be a password in the wrong field.
    const line = { yhm: attempt.yhm, ip: attempt.address }
    const allowances = this.allowancesOf(attempt)
    const wait = Math.max(...allowances.map(([allowance, key]) => allowance.wait(key)))
    if (wait > longestWait) {
      log.warn(line, 'too many wrong passwords')
      refuse(`PF:${Math.ceil(wait / 1000)}`)
    }

    // Counted beforehand, or a thousand guesses sent at once would all get through.
    for (const [allowance, key] of allowances) allowance.use(key, 1)
    let isWrong = false
    try {
      if (wait) await sleep(wait)
      // Half of the queue is kept for those who are known.
      if (!attempt.knownBy && hashesWaiting() >= longestQueue / 2) refuse('FM')
      isWrong = !(await isRight())
      return !isWrong
    } finally {
      if (isWrong) log.warn(line, 'wrong password')
      else for (const [allowance, key] of allowances) allowance.use(key, -1)
    }
  }

  private allowancesOf({ dlm, address, knownBy }: Attempt): [Allowance, string][] {
    const name = hash('sha256', dlm, 'base64url')
    if (knownBy) return [[this.ofKnown, `${name} ${knownBy}`]]
    const network = networkOf(address)
    return [
      [this.ofNameAtAddress, `${name} ${network}`],
      [this.ofName, name],
      [this.ofAddress, network],
    ]
  }
}

/** Who has one IPv6 address has all that begin with the same four groups. */
function networkOf(address: string): string {
  if (!isIPv6(address) || address.includes('.')) return address
  const [head, tail = []] = address.split('::').map((half) => half.split(':'))
  const zeros = Array<string>(8 - head.length - tail.length).fill('0')
  return [...head, ...zeros, ...tail].slice(0, 4).join(':')
}

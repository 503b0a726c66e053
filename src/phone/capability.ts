/** What every part of the phone says of itself. */
export interface Capability {
  /** Whether this phone has it at all; the user may still refuse it. */
  readonly available: boolean
  /** Why it has not: for logs and developers, never for users. */
  readonly reason?: string
}

/** Takes a listener off again. */
export type Stop = () => void

export type PhoneErrorKind = 'unsupported' | 'denied' | 'cancelled' | 'failed'

export class PhoneError extends Error {
  override name = 'PhoneError'
  constructor(
    readonly kind: PhoneErrorKind,
    message: string,
    /** The system's own code, where it gives one. */
    readonly code?: string | number,
  ) {
    super(message)
  }
}

export const unsupported = (reason: string): PhoneError => new PhoneError('unsupported', reason)

/** The user changed his mind: nothing to report. */
export const isCancelled = (error: unknown): boolean =>
  error instanceof PhoneError && error.kind === 'cancelled'

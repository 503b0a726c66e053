/** The device did not answer in time. */
export class LinkTimeout extends Error {
  override name = 'LinkTimeout'
}

/** The user left or stopped: no failure, and nothing to tell. */
export class LinkCancelled extends Error {
  override name = 'LinkCancelled'
}

/** Bytes that are too short or fail their check. */
export class DamagedFrame extends Error {
  override name = 'DamagedFrame'
}

/** Whatever goes wrong between the phone and a device. `failureText` says it to the user. */
export class LinkError extends Error {
  override name = 'LinkError'
}

/** No answer came, or the link is gone. What was being written may have arrived all the same. */
export class LinkTimeout extends LinkError {
  override name = 'LinkTimeout'
}

/** The device answered that it won't. */
export class DeviceRefusal extends LinkError {
  override name = 'DeviceRefusal'
}

/** The module is from before it could do this, and has to be upgraded first. */
export class OldModule extends DeviceRefusal {
  override name = 'OldModule'
}

/** The device answered that it has no time now. */
export class DeviceBusy extends DeviceRefusal {
  override name = 'DeviceBusy'
}

/** The app has no table for the device's type and version, or not these parameters in it. */
export class UnknownDevice extends LinkError {
  override name = 'UnknownDevice'
}

/** The user left or stopped: no failure, and nothing to tell. */
export class LinkCancelled extends LinkError {
  override name = 'LinkCancelled'
}

/** Bytes that are too short or fail their check. */
export class DamagedFrame extends LinkError {
  override name = 'DamagedFrame'
}

/** A version of the app as the cloud offers it. */
export interface AppVersionRecord {
  versionCode: number | string
  versionName: string
  /** Yes/no numbers. */
  releaseFlag: number
  status: number
  silenceFlag: number
  forceFlag: number
  /** "0" a whole package, "1" a differential one. */
  packageType: string
  url: string
  updateDescription: string
}

export interface VersionQuery {
  /** The installed app's version code. */
  currentAppVersion: number | string
  packageName: string
}

/** Other apps, and what they take. */
export interface Apps {
  /** An app's own address, such as "alipays://…"; rejects when no app takes it. */
  open(url: string): Promise<void>
  /** A web address in the phone's browser. */
  openBrowser(url: string): Promise<void>
  /** Android: shows an address in one given app, for example its page in the maker's market. */
  openInApp(packageName: string, url: string): Promise<void>
  /** Undefined where the system doesn't tell. */
  isInstalled(app: { packageName: string; scheme: string }): boolean | undefined
  call(phoneNumber: string): Promise<void>
  /** Rejects as cancelled. */
  share(content: { title?: string; text: string; url?: string }): Promise<void>
}

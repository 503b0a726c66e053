export interface SystemNotice {
  id: string | number
  title: string
  /** Rich text. */
  content: string
}

export interface ReportNotice {
  /** A notice is due. */
  push: boolean
  /** "YYYY-MM" or "YYYY". */
  date: string
  /** 1 yearly, any other value monthly. */
  type: number
}

export interface ActivityRecord {
  popFlag: boolean
  id: string | number
  taskId: string | number
  imageUrl: string
  contentTitle: string
  buttonName: string
  /** A route name. */
  appRedirectUrlName: string
  total: number
  pageNo: number
}

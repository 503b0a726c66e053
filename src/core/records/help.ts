/** An article, manual or video of the help centre. */
export interface SysContentRecord {
  id: string
  headline: string
  /** HTML of an article. */
  content?: string
  fileUrl?: string
  /** "1" article, "3" PDF, else a web address; empty: nothing to show. */
  contentType?: string
  videoUrl?: string
  videoTime?: string
}

export interface CustomerHotline {
  id: string
  country: string
  phoneList?: string[]
  emailList?: string[]
  address?: string
  longitude?: number | string
  latitude?: number | string
}

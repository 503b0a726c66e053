/** One of the three kinds of news: "systemInformModel", "businessInformModel" or "otherNewsModel". */
export interface MessageCategory {
  dictKey: string
  dictName: string
  unreadNumber: number
  pushTime: string | null
  /** HTML. */
  pushContent: string | null
}

export interface MessageCategorySummary {
  informFlag: boolean
  /** Unread messages of all categories. */
  totalityInform: number
  parentDetailList: MessageCategory[]
}

export interface InteriorMessage {
  messageId: string
  /** A `MessageType`. */
  messageType: string
  unReadSign: 0 | 1
  msgSubject: string
  pushTime: string
  /** HTML. */
  messageContent: string
  /** What the message is about: the id of an order, plant, alarm and so on, by its type. */
  remark: string | null
}

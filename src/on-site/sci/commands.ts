export const FrameHeader = {
  HEADER_EE: 238,
  HEADER_AA: 170,
  HEADER_FF: 255,
  HEADER_DD: 221,
  HEADER_BB: 187,
  HEADER_AAEE: 43758,
  HEADER_DDFF: 56831,
  HEADER_EEAA: 61098,
  HEADER_PARAM_INDEX: 11,
  HEADER_READ_DEVICE_PARAM: 48127,
} as const

export const SciCommand = {
  SCI_CMD_READ_PARAM: 1,
  SCI_CMD_WRITE_PARAM: 2,
  SCI_CMD_FAULT_TABLE: 26,
  SCI_CMD_FAULT_DATA: 29,
  SCI_CMD_FLASH_CHANNEL_LIST: 33,
  SCI_CMD_FLASH_STATUS_LIST: 34,
  SCI_CMD_FLASH_REPLAY: 35,
  SCI_CMD_EVENT_RECORD: 50,
  SCI_CMD_READ_DEVICE_PARAM: 81,
  SCI_CMD_READ_DEVICE_POWER_CODE_PARAM: 87,
} as const

/** First data byte of a write that asks for fault waves. */
export const FaultWaveSubCommand = {
  FAULT_TABLE: 3,
  FAULT_DATA: 4,
  RE_FAULT_DATA: 7,
} as const

/** Length without data bytes. */
export const SciFrameLength = {
  PARAM_READ: 13,
  FAULT_WAVE: 14,
} as const

/** Ids in group 0 that describe a source's ring of event records. */
export const EventRecordIndexParam = {
  RECORD_TOTAL: 13,
  RECORD_OLD_INDEX: 14,
  RECORD_NEW_INDEX: 15,
} as const

export const EventRecordCommand = {
  DATE_CMD: 17,
  EVENT_CMD: 18,
} as const

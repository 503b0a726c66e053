/**
 * These tables lay out binary record headers, one name and type for each field, for use with
 * `parseHeader`, `setFieldValue` and `getTotalLength`. A field has no stored offset: it begins
 * where the widths of the entries before it add up, so order and reserved entries are part of the
 * format. This head, for instance, comes to 80 bytes. `decodeWave` reads `FlashRecordHead` and
 * looks for the samples right after its total length, so changing a width there also moves the
 * samples. `as const` keeps the names and types literal, which gives the parsed values typed
 * fields.
 */
export const QxdFileHead = [
  ['aucFileTag', 'uint8[2]'],
  ['aucFileType', 'uint8[9]'],
  ['ucFileType', 'uint8'],
  ['unFileHeadSize', 'uint16'],
  ['unFileHeadVer', 'uint16'],
  ['alTime', 'int32[2]'],
  ['rsv1', 'int8[4]'],
  ['convType', 'uint16'],
  ['ucSysType', 'uint8'],
  ['aucRsv2', 'uint8'],
  ['aucDeviceSerialNo', 'uint8[20]'],
  ['lConvModel', 'int32'],
  ['lMntrProtocal', 'int32'],
  ['ucDeflate', 'uint8'],
  ['ucSecret', 'uint8'],
  ['aucRsv1', 'uint8[10]'],
  ['ulBeforDefalteDataSize', 'uint32'],
  ['ulAlfterDefalteDataSize', 'uint32'],
] as const

/**
 * Comes to 20 bytes: 1 + 3 + 4 × 4. Without the three bytes of `aucRsv`, `ulDspSoftWareVer` would
 * move from offset 4 to 1.
 */
export const QxdDeviceInfo = [
  ['ucDevID', 'uint8'],
  ['aucRsv', 'uint8[3]'],
  ['ulDspSoftWareVer', 'uint32'],
  ['ulDspPlatVer', 'uint32'],
  ['ulPLDSoftVareVer', 'uint32'],
  ['ulProtocalVer', 'uint32'],
] as const

/**
 * Comes to 60 bytes. `setFieldValue` cuts a text for the first field at 32 bytes, against 20 for
 * `aucDeviceSerialNo` in `QxdFileHead`.
 */
export const QxdSerialNoV2 = [
  ['aucDeviceSerialNoV2', 'uint8[32]'],
  ['acRsv', 'uint8[28]'],
] as const

/** Describes a channel in wave files. */
export const QxdChannelInfo = [
  ['unDevID', 'uint16'],
  ['unChannelNum', 'uint16'],
  ['unChannelPoint', 'uint16'],
  ['ucGrp', 'uint8'],
  ['ucRsv', 'uint8'],
] as const

/** The head of parameter files. */
export const QxdParamFileHead = [
  ['ucRsv', 'uint8[32]'],
  ['paramNum', 'uint32'],
] as const

/** Head of a fault wave as the device sends it; the samples follow. */
export const FlashRecordHead = [
  ['nTag', 'uint32'],
  ['stDataRecordVersion', 'uint16'],
  ['stExtFuncCfg', 'uint16'],
  ['TrigTime', 'uint32'],
  ['auTrigID', 'uint16[20]'],
  ['nTrigPreCfgNum', 'uint32'],
  ['nTrigAfterCfgNum', 'uint32'],
  ['nTrigPreSampleNum', 'uint32'],
  ['nTrigAfterSampleNum', 'uint32'],
  ['nStateNum', 'uint16'],
  ['nReserve1', 'uint16'],
  ['recordID', 'uint16'],
  ['trigTimems', 'uint16'],
  ['astStateInfo', 'string8[128]'],
  ['nSampleRate', 'uint16'],
  ['nReserve4', 'uint16'],
  ['nChannels', 'uint16'],
  ['tChannelDescribe', 'uint16'],
  ['astChannelGroupID', 'uint32[100]'],
  ['nTotalPages', 'uint16'],
  ['nRecordHeadCheckSum', 'uint16'],
  ['nTrigPreCheckSum', 'uint32'],
  ['nTrigAfterCheckSum', 'uint32'],
  ['auReserve3', 'uint16[20]'],
  ['nHuffmanTreeAddr', 'uint32'],
  ['nHuffmanTreeLength', 'uint32'],
  ['nSignZoneAddr', 'uint32'],
  ['nSignZoneLength', 'uint32'],
  ['nRangeZoneAddr', 'uint32'],
  ['nRangeZoneLength', 'uint32'],
  ['nDiffZoneAddr', 'uint32'],
  ['nDiffZoneLength', 'uint32'],
  ['nReserve6', 'uint16[10]'],
  ['nReserve7', 'uint16'],
  ['unCompressHeadCheckSum', 'uint16'],
  ['nHRDataRecordAddr', 'uint32'],
  ['nHRTrigPre', 'uint32'],
  ['nHRTrigAfter', 'uint32'],
  ['nHRSampleRate', 'uint32'],
  ['unHRChannels', 'uint16'],
  ['nReserve8', 'uint16'],
  ['stHRChannelInfo', 'string12[16]'],
  ['nReserve9', 'uint16[16]'],
  ['nReserve10', 'uint16'],
  ['unHRHeadCheckSum', 'uint16'],
  ['bResered', 'char[184]'],
] as const

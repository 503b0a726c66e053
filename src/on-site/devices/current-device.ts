/** A device on site, as the module behind which it stands tells of it. */
export interface CurrentDevice {
  sn: string
  productTypeCode: number | string
  /** Empty while unknown. */
  productProtocol: string
}

/** The present date and time where a user, plant or device is. The three dates can be empty. */
export interface TimezoneInfo {
  target: string
  yearStr: string
  yearMonthStr: string
  dateStr: string
  dateTimeStr: string
  timestamp: number
  offsetStr: string
  timeZoneStr: string
}

export interface AddressOption {
  name: string
  /** Null: anywhere. */
  code: string | null
  /** 0 country, 1 province, 2 city, 3 district. */
  type: number
  i18nKey: string | null
}

export interface AddressQuery {
  countryCode?: string
  provinceCode?: string
  cityCode?: string
  districtCode?: string
  type: number
  usageScenario?: number
}

export interface PlaceName {
  i18nName: string
  nameKey: string
}

export interface GeoAddress {
  country: PlaceName | null
  province: PlaceName | null
  city: PlaceName | null
  district: PlaceName | null
  formattedAddress: string
  lat: number
  lng: number
}

/** A day of the forecast; all values are texts. */
export interface WeatherRecord {
  date: string
  tempMax: string
  tempMin: string
  describe: string
  temp: string
  icon: string
  windDirection: string
  windPower: string
}

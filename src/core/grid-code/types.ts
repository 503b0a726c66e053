export interface NameInLanguage {
  lang: string
  value: string
}

/** A set of grid-connection parameters that a country's standard demands of a product. */
export interface GridCodeStandard {
  country: string
  standard: string
  productModelCode: string
  productTypeCode: string
  /** Parts of equal width, such as "001.002.000". */
  version: string
  productLanguageCache: NameInLanguage[]
  /** In the current language. */
  countryName?: string
  productName?: string
  [parameter: string]: unknown
}

/** An entry of the file that comes with the app. */
export interface GridCodeCountry {
  countryLanguageCache: NameInLanguage[]
  grisStdCodeStandardBOList: GridCodeStandard[]
}

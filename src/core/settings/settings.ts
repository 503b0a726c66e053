/**
 * Settings of a build, from `.env` files (see `.env.example`). Development leads to the simulated cloud;
 * a production build without them stops with the names of what is missing (vite.config.ts).
 */
const env = import.meta.env

export const settings = {
  /** Folder the app is served from, with a final "/". */
  base: env.BASE_URL,
  chinaServerUrl: env.VITE_CHINA_SERVER_URL ?? '',
  internationalServerUrl: env.VITE_INTERNATIONAL_SERVER_URL ?? '',
  /** Origin of the pages that the China site's cloud serves to users of a grey release. */
  greyReleaseUrl: env.VITE_GREY_RELEASE_URL ?? '',
  geolocationUrl: env.VITE_GEOLOCATION_URL ?? '',
  /** Object storage that holds guide pictures and language packs; derived from the server address when empty. */
  objectStorageUrl: env.VITE_OBJECT_STORAGE_URL ?? '',
  languagePackUrl: env.VITE_LANGUAGE_PACK_URL ?? '',
  /** Servers under this domain name their own language packs. */
  cloudDomain: env.VITE_CLOUD_DOMAIN ?? '',
  /** Web maps: Amap's script on the China site, that of Google Maps on the International one. */
  chinaMapUrl: env.VITE_CHINA_MAP_URL || 'https://webapi.amap.com/maps',
  chinaMapKey: env.VITE_CHINA_MAP_KEY ?? '',
  /** Amap answers searches only through a server of the app's own, which adds the key's secret half. */
  chinaMapServiceUrl: env.VITE_CHINA_MAP_SERVICE_URL ?? '',
  internationalMapUrl: env.VITE_INTERNATIONAL_MAP_URL || 'https://maps.googleapis.com/maps/api/js',
  internationalMapKey: env.VITE_INTERNATIONAL_MAP_KEY ?? '',
  /** Names the app to Tencent's map app: six groups of five capital letters or digits. */
  tencentMapKey: env.VITE_TENCENT_MAP_KEY ?? '',
  packageName: env.VITE_PACKAGE_NAME ?? 'com.kestrane.solvane',
  /** Every module's access point has it when it leaves the factory. */
  hotspotPassword: env.VITE_HOTSPOT_PASSWORD || '90613052',
  /** Where people get the app: the QR code of the reports leads there. */
  downloadUrl: env.VITE_DOWNLOAD_URL ?? '',
  /** Telephone number that helps a user who can't sign in. */
  serviceHotline: env.VITE_SERVICE_HOTLINE ?? '',
}

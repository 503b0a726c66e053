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
  geolocationUrl: env.VITE_GEOLOCATION_URL ?? '',
  /** Object storage that holds guide pictures and language packs; derived from the server address when empty. */
  objectStorageUrl: env.VITE_OBJECT_STORAGE_URL ?? '',
  languagePackUrl: env.VITE_LANGUAGE_PACK_URL ?? '',
  /** Servers under this domain name their own language packs. */
  cloudDomain: env.VITE_CLOUD_DOMAIN ?? '',
  chinaMapKey: env.VITE_CHINA_MAP_KEY ?? '',
  internationalMapKey: env.VITE_INTERNATIONAL_MAP_KEY ?? '',
  packageName: env.VITE_PACKAGE_NAME ?? 'com.kestrane.solvane',
}

/** Key of a text about records from on site. */
export const dataText = (key: string): string => `solvane.app.serve.deviceData.${key}`

/** What charts draw in, in every theme. Curves of one chart must be easy to tell apart. */
export const chartColors = {
  amber: '#ffb848',
  sand: '#fcd689',
  green: '#31cd5f',
  leaf: '#91cb74',
  fir: '#3ca272',
  mint: '#22cb92',
  sky: '#6dd5fa',
  blue: '#1890ff',
  periwinkle: '#648eef',
  red: '#ee6666',
  violet: '#9a60b4',
  /** For the axes, and the line under the finger. */
  axis: '#909399',
}

/** For curves that the user picks: each takes the next one. */
export const curveColors = [
  chartColors.amber,
  '#91cc75',
  '#fac858',
  chartColors.red,
  '#73c0de',
  '#3ba272',
  '#fc8452',
  chartColors.violet,
  '#ea7ccc',
]

/** Where a plant's energy went, and where what was used came from. */
export const shareColors = {
  toGrid: '#00c5ff',
  toBattery: '#268dff',
  toLoad: '#3371b5',
  fromGrid: '#ff3f3f',
  fromBattery: '#00975c',
  fromPv: '#f9ae3d',
}

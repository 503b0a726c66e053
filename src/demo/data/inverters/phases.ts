/** Volts, amperes and kW of the MPPT inputs. The last four aren't connected. */
export const dcInputs: [voltage: string, current: string, power: string][] = [
  ['582.1', '8.37', '4.87'],
  ['579.2', '4.17', '2.41'],
  ['0.0', '0.00', '0.00'],
  ['0.0', '0.00', '0.00'],
  ['0.0', '0.00', '0.00'],
  ['0.0', '0.00', '0.00'],
  ['0.0', '0.00', '0.00'],
  ['0.0', '0.00', '0.00'],
  ['--', '--', '--'],
  ['--', '--', '--'],
  ['--', '--', '--'],
  ['--', '--', '--'],
]

/** Volts, amperes and Hz of the phases A, B and C. */
export const acPhases: [label: string, voltage: string, current: string, frequency: string][] = [
  ['phaseA', '218.36', '2.4', '49.96'],
  ['phaseB', '219.40', '2.4', '49.96'],
  ['phaseC', '219.05', '1.7', '49.96'],
]

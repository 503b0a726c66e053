/*
 * Builds the register tables of the meters, keyed by protocol version. Groups here list register
 * addresses instead of quantity names, written by hand or derived from the rows with `all`. Two
 * versions share the `classic` rows, a third takes a selection of them, and a fourth repeats one
 * block of registers for five circuits. Where registers follow one another `at` counts them up;
 * where they jump about, `listed` pairs addresses and items by position.
 */
import { at, listed } from '../rows.mjs'

const phases = ':A,B,C @float'
/**
 * A float takes two registers, which is why the runs meet: nine values from 2048 end at 2065, and
 * zeroLineCurrent starts the next run at 2066.
 */
const classic = [
  ...at(141, 'voltageRatio', 'currentRatio'),
  ...at(2048, `phaseVoltage${phases} V`, 'lineVoltage:A-B,C-B,A-C @float V', `phaseCurrent${phases} A`),
  ...at(2066, 'zeroLineCurrent @float A', `phaseActivePower${phases} kW`, 'totalActivePower @float kW'),
  ...at(2076, `phaseReactivePower${phases} kvar`, 'totalReactivePower @float kvar'),
  ...at(2084, `phaseApparentPower${phases} kVA`, 'totalApparentPower @float kVA'),
  ...at(2092, `phasePowerFactor${phases}`, 'totalPowerFactor @float', 'frequency @float Hz'),
  ...at(2106, 'forwardDemand @float kW', 'reverseDemand @float kW'),
  ...at(2114, 'combinedEnergy @int32/10 kWh'),
  ...at(2124, 'forwardEnergy @int32/10 kWh'),
  ...at(2134, 'reverseEnergy @int32/10 kWh'),
]
/**
 * Gives a group its members as a comma-separated list, such as 141,142,2048, in row order.
 */
const all = (rows) => rows.map(({ address }) => address).join()
/**
 * Picks rows out of `classic` by address, so an entry must equal the first register of a value.
 * From 2066, zeroLineCurrent and three phases come first, which puts totalActivePower at 2074. An
 * address without a row would drop out of the filter silently.
 */
const single = [142, 2064, 2070, 2074, 2078, 2082, 2086, 2094, 2114, 2124]

/** Five circuits in one meter, each with its own block of registers, named by symbols. */
const circuits = Array.from({ length: 5 }, (_, i) => {
  // Blocks are 38 registers long: the first circuit covers 153 to 190, the second starts at 191,
  // the fifth at 305.
  const start = 153 + 38 * i
  // Numbers the symbols by circuit: for the second one, EP+,EP- becomes plain:#2 EP+,#2 EP-
  // followed by the form.
  const values = (symbols, form) =>
    `plain:${symbols
      .split(',')
      .map((symbol) => `#${i + 1} ${symbol}`)
      .join()} @${form}`
  // The ratio in the block's last register can be set, so it is kept apart from the measured
  // values for a group of its own. Offsets 19 to 32 get no rows.
  return {
    measured: [
      ...at(start, values('EP+,EP-', 'uint32/100 kWh')),
      ...at(start + 4, values('Ua,Ub,Uc', 'uint16/10 V'), values('Ia,Ib,Ic', 'uint16/100 A')),
      ...at(start + 10, values('Pa,Pb,Pc,P', 'int16/100 kW'), values('Qa,Qb,Qc,Q', 'int16/100 kvar')),
      ...at(start + 18, values('PF', 'int16/1000')),
      ...at(start + 33, values('Uab,Ubc,Uca', 'uint16/10 V'), values('F', 'uint16/100 Hz')),
    ],
    ratio: at(start + 37, values('CT', 'uint16 1..9999')),
  }
})
/**
 * Feeds both the rows and the group's address list, so the two stay in step.
 */
const measured = circuits.flatMap((circuit) => circuit.measured)
const ratios = circuits.flatMap((circuit) => circuit.ratio)

/**
 * In 002.000.000 the long address list is in the order of the items, not of the registers: 360 is
 * phase C, 356 phase A and 358 phase B. Sorting it would swap the values. Of its 19 addresses, the
 * group shows just 362 and 370.
 */
export const meter = {
  '001.000.000': {
    groups: [
      ['1', '1', 'realTimeParameters', all(classic)],
      ['100', '2', 'setParameters', '141,142'],
    ],
    rows: classic,
  },
  '001.000.001': {
    groups: [
      ['1', '1', 'realTimeParametersTitle', single.join()],
      ['100', '2', 'setParametersTitle', '142'],
    ],
    rows: classic.filter(({ address }) => single.includes(address)),
  },
  '001.000.002': {
    groups: [['1', '1', 'realTimeParametersTitle', '0-10']],
    rows: at(
      0,
      'phaseVoltage:A,B,C @uint16/10 V',
      'phaseCurrent:A,B,C @uint16/100 A',
      'frequency @uint16/100 Hz',
      'lineVoltage:AB,BC,CA @uint16/10 V',
      'voltageConversionRatio',
    ),
  },
  '001.000.003': {
    groups: [
      ['101', '1', 'defaultGroup', all(measured)],
      ['201', '2', 'defaultGroup', all(ratios)],
    ],
    rows: [...measured, ...ratios],
  },
  '002.000.000': {
    groups: [['1', '1', 'realTimeReporting', '10,20,97-102,119-122,362,370']],
    rows: [
      ...listed('10,20', 'forwardEnergy @uint32/100 kWh', 'reverseEnergy @uint32/100 kWh'),
      ...at(97, 'phaseVoltage:A,B,C @uint16/10 V', 'phaseCurrent:A,B,C @uint16/100 A'),
      ...at(119, 'frequency @uint16/100 Hz', 'lineVoltage:A-B,C-B,A-C @uint16/10 V'),
      ...listed(
        '362,370,360,368,356,364,374,381,376,142,366,383,141,0,382,380,372,358,378',
        'totalActivePower @int32/1000 kW',
        'totalReactivePower @int32/1000 kvar',
        'phaseActivePower:C @int32/1000 kW',
        'phaseReactivePower:C @int32/1000 kvar',
        'phaseActivePower:A @int32/1000 kW',
        'phaseReactivePower:A @int32/1000 kvar',
        'phaseApparentPower:B @int32/1000 kVA',
        'phasePowerFactor:B @int16/1000',
        'phaseApparentPower:C @int32/1000 kVA',
        'currentRatio @uint16 1..9999',
        'phaseReactivePower:B @int32/1000 kvar',
        'totalPowerFactor @int16/1000',
        'voltageRatio @uint16 1..9999',
        'combinedEnergy @uint32/100 kWh',
        'phasePowerFactor:C @int16/1000',
        'phasePowerFactor:A @int16/1000',
        'phaseApparentPower:A @int32/1000 kVA',
        'phaseActivePower:B @int32/1000 kW',
        'totalApparentPower @int32/1000 kVA',
      ),
    ],
  },
  '004.000.000': {
    groups: [
      ['1', '1', 'realTimeParameters', all(classic)],
      ['100', '2', 'setParametersTitle', '141,142'],
    ],
    rows: classic,
  },
}

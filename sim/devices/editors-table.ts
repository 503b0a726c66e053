/*
 * Builds a point table with one setting for each of nine formats and lists them all in two groups
 * that differ in number and `type`. Both groups take their addresses from `rows`, so a new row
 * shows up in both without further change. The range of 119 refers to `p[118]`, so 118 has to stay
 * when 119 does.
 */
import { param, pointTable, text } from './small-tables'

const option = (value: number, name: string) => ({ enum_bit16: String(value), description: text(name) })
const rows = [
  param('100', 'enum', { param_name: text('Mode'), children: [option(0, 'Off'), option(1, 'On')] }),
  param('101', 'bit16', {
    param_name: text('Functions'),
    children: [option(0, 'Cooling'), option(1, 'Lighting'), option(2, 'Metering')],
  }),
  param('102', 'time', { param_name: text('Next service') }),
  param('104', 'clock', { param_name: text('Start of day') }),
  param('106', 'string2', { param_name: text('Label'), count: '8' }),
  param('114', 'ver', { param_name: text('Profile version') }),
  param('116', 'float', { param_name: text('Factor') }),
  param('118', 'int16', { param_name: text('Offset'), scale: '100', param_unit: 'V' }),
  param('119', 'uint16', {
    param_name: text('Limit'),
    scale: '10',
    param_unit: 'kW',
    range_formula: '[0,10]&&[20,p[118]*10+50]',
  }),
]

/** Settings of every format: the tables that come with the app let users set numbers, choices and clock times only. */
export const editorsTable = pointTable(rows, [
  {
    groupName: text('Every editor'),
    permissionLevel: '1',
    groupNum: '1',
    type: '2',
    paramId: rows.map(({ modbus_addr }) => modbus_addr),
  },
  {
    groupName: text('Every format'),
    permissionLevel: '1',
    groupNum: '2',
    type: '1',
    paramId: rows.map(({ modbus_addr }) => modbus_addr),
  },
])
/**
 * `addSimTables` files the table under type 202 by this string, replacing an entry of the same
 * version.
 */
export const editorsVersion = '900.000.000'

/*
 * Builds one map for each device type and version, from a named place on the pages to the
 * addresses that fill it. The helpers expand runs such as '2600-2602' into lists of address
 * strings, and the base maps are spread into the variants, where a key written later replaces the
 * whole earlier value. generate.mjs writes each map as the single entry of a JSON array.
 */
import { addresses } from './rows.mjs'

/**
 * Turns each run to text first, because addresses() splits strings and some runs are bare numbers.
 * The order given is kept, duplicates too: list(40541, 40539) yields '40541' before '40539'.
 */
const list = (...runs) => runs.flatMap((run) => addresses(String(run)).map(String))
/**
 * Repeats the frequency once for each voltage, so that the three lists line up by index:
 * '40532-40534' with 40538 gives '40538' three times.
 */
const phases = (voltage, current, frequency) => ({
  voltage: list(voltage),
  current: list(current),
  frequency: list(frequency).flatMap((address) => list(voltage).map(() => address)),
})
/**
 * Takes power before current, unlike the order of the keys it returns. A missing argument must
 * become an empty list here, since addresses() would throw on the text "undefined".
 */
const inputs = (voltage, power, current) => ({
  voltage: voltage ? list(voltage) : [],
  current: current ? list(current) : [],
  power: power ? list(power) : [],
})

/**
 * Also the source of the gridCode list that flat3 and packed600 share, so an edit there reaches
 * them too.
 */
const flat1 = {
  deviceList: list(40548, 40539, 40646),
  deviceStatus: list(40547),
  cumPowerGen: list(40550),
  dcInfo: inputs('40500-40503', '40524-40527'),
  acInfo: phases('40532-40534', '40535-40537', 40538),
  energyFlowDiagramPower: list(40541, 40539),
  gridCode: list(34000, 34002, 34003, 34005),
  deviceAddress: list(30024),
  deviceSn: list(40601),
  antiRefluxConfigAddress: list('32000-32002'),
  curingParameters: list(30000),
}
/**
 * dcInfo and acInfo are replaced whole, not merged: two inputs and one phase remain.
 */
const flat2 = {
  ...flat1,
  dcInfo: inputs('40500,40501', '40524,40525'),
  acInfo: phases(40532, 40535, 40538),
  gridCode: list(34000, '34002-34005'),
}
/**
 * The empty list keeps its key in the JSON, which differs from leaving the key out as singlePhase
 * does.
 */
const flat3 = {
  deviceList: list(40380, 40371, 40646),
  deviceStatus: list(40379),
  cumPowerGen: list(40382),
  dcInfo: inputs('40300-40311', '40348-40359'),
  acInfo: phases('40364-40366', '40367-40369', 40370),
  energyFlowDiagramPower: list(40373, 40371),
  gridCode: flat1.gridCode,
  deviceAddress: list(30022),
  deviceSn: list(40601),
  antiRefluxConfigAddress: [],
}
/**
 * Addresses as packed() in rows.mjs computes them: 66356 is 65536 + 3 * 256 + 52, thus packed(0,
 * 1, 3, 52). An id holds 32 bits, so runs of wide values have no gaps.
 */
const packed600 = {
  deviceList: list(66356, 4271656, 65793),
  deviceStatus: list(4271664),
  cumPowerGen: list(66360),
  dcInfo: inputs('4271617-4271624', '4271641-4271648'),
  acInfo: phases('4271649-4271651', '4271652-4271654', 4271655),
  energyFlowDiagramPower: list(4271658, 4271656),
  gridCode: flat1.gridCode,
}
/**
 * Serves type 202 only; type 206 takes packed600 without this key.
 */
const string600 = { ...packed600, antiRefluxConfigAddress: list(66740, 66750, 66767) }
/**
 * Version 620 builds on this map and extends its inputs to twelve.
 */
const packed640 = {
  ...packed600,
  deviceList: list(66356, 4271656, 4271703),
  deviceAddress: list(80977),
  antiRefluxConfigAddress: [],
}
/**
 * Shared by types 220 and 302, which add their own deviceList and deviceStatus. Here inputs() gets
 * all three runs, the last being the current.
 */
const hybrid = {
  cumPowerGen: list(32232),
  dcInfo: inputs('32182-32185', '32213-32216', '32197-32200'),
  acInfo: phases('32005-32007', '32008-32010', 32004),
  batterySoc: list(32125, 32011, 32102, 32131),
  gridCode: flat2.gridCode,
}
/**
 * Both versions of type 706 use this one object, so a change alters both of their files.
 */
const logger = {
  deviceList: list('2600-2602'),
  antiBackflowBoxControl: list(2204),
  curingParameters: list(40001),
}

/**
 * Drops the key from the copy altogether, so the JSON of type 206 does not have it; flat2 itself
 * stays as it is.
 */
const { antiRefluxConfigAddress: _, ...singlePhase } = flat2

/** The addresses behind the fixed places of the pages, by device type and version. */
export const special = {
  202: {
    '001.000.000': flat1,
    '002.000.000': flat2,
    '003.000.000': flat3,
    '004.000.000': { ...flat3, dcInfo: inputs('40300-40307', '40348-40355') },
    '007.000.000': {
      deviceList: list(20150, 20248, 20046),
      deviceStatus: list(20126),
      cumPowerGen: list(20152),
      dcInfo: inputs('20270,20271', '20278,20279'),
      acInfo: phases('20240-20242', '20243-20245', 20246),
      energyFlowDiagramPower: list(20250, 20248),
      gridCode: list(12001, 12003, 12005, 12004),
      deviceAddress: list(10012),
      deviceSn: list(20000),
      antiRefluxConfigAddress: list('10100-10102'),
      curingParameters: list(1011),
    },
    '600.000.000': string600,
    '610.000.000': string600,
    '620.000.000': {
      ...packed640,
      dcInfo: inputs('4271617-4271624,4271747-4271750', '4271641-4271648,4271771-4271774'),
    },
    '640.000.000': packed640,
    '700.000.000': {
      deviceList: list(89390, 4276008, 4276063),
      deviceStatus: list(4276016),
      cumPowerGen: list(89392),
      dcInfo: inputs('4275969,4275970', '4275993,4275994'),
      acInfo: phases('4276001-4276003', '4276004-4276006', 4276007),
      energyFlowDiagramPower: list(4276010, 4276008),
      gridCode: [],
      deviceAddress: list(86785),
      antiRefluxConfigAddress: [],
      curingParameters: list(30000),
    },
  },
  206: { '002.000.000': singlePhase, '600.000.000': packed600 },
  209: {
    '001.000.000': {
      deviceList: list(32066, 32097, 32099, 32171, 32109, 32111),
      deviceStatus: list(32120),
      cumPowerGen: [],
      dcInfo: inputs(),
      acInfo: { voltage: list('32071-32073'), current: list('32074-32076'), frequency: [] },
      batterySoc: list(32134),
      singleParameter: list(32066, 32067, 32069, 32070),
      electricityInfo: {
        day: list(32097, 32099),
        month: list(32101, 32103),
        year: list(32105, 32107),
        total: list(32109, 32111),
      },
      gridCode: [],
      curingParameters: list(1011),
    },
  },
  220: {
    '001.000.000': {
      ...hybrid,
      deviceList: list(32230, 32229, 32657),
      deviceStatus: list(32030),
      energyFlowDiagramPower: list(32229, 32011, 32130, 32102),
      deviceAddress: list(1014),
      curingParameters: list(1011),
    },
  },
  302: { '001.000.000': { ...hybrid, deviceList: list(61, 79, 78, 114), deviceStatus: list(50) } },
  705: {
    '000.000.001': {
      deviceList: list(1018),
      wifiInfo: list(1000, 1004, 1010, 1014, 1016, 1018, 1034, 1035),
      firmwareUpgradeDeviceCurrentVersion: list(1020),
    },
  },
  706: { '001.000.000': logger, '002.000.000': logger },
  707: {
    '000.000.001': {
      deviceList: list(2010),
      wifiInfo: list(2010, 2011, 2019, 2026, 2032, '3000-3002'),
      firmwareUpgradeDeviceCurrentVersion: list(2002),
    },
  },
  730: { '001.000.000': { deviceList: list(2010) } },
}

/**
 * Names numbers for delays, lengths, indexes, radixes and magnitudes, each object with a union
 * type of its values. The objects overlap, and the compiler compares values and not names:
 * LENGTH_ONE, STEP_SIZE_ONE and INDEX_ONE are all 1 and pass for one another. As many names spell
 * out their number, a different number calls for a new member, not for a changed one.
 */
export const TimerMs = {
  TIMER_ZERO: 0,
  TIMER_TEN_MILLISECOND: 10,
  TIMER_FIFTY_MILLISECOND: 50,
  TIMER_HUNDRED_MILLISECOND: 100,
  TIMER_TWO_HUNDRED_MILLISECOND: 200,
  TIMER_THREE_HUNDRED_MILLISECOND: 300,
  TIMER_HAIF_SECONDS: 500,
  TIMER_ONE_SECOND: 1000,
  TIMER_ONE_AND_HALF_SECONDS: 1500,
  TIMER_TWO_SECONDS: 2000,
  TIMER_THREE_SECONDS: 3000,
  TIMER_FOUR_SECONDS: 4000,
  TIMER_FIVE_SECONDS: 5000,
  TIMER_TEN_SECONDS: 10000,
  TIMER_FIFTEEN_SECONDS: 15000,
  TIMER_THIRTY_SECONDS: 30000,
  TIMER_ONE_MINUTE: 60000,
  TIMER_FIVE_MINUTE: 300000,
  TIMER_TEN_MINUTE: 600000,
  TIMER_ONE_HOUR: 3600000,
  TIMER_ONE_DAY: 86400000,
  TIMEOUT_0: 0,
  TIMEOUT_50: 50,
  TIMEOUT_100: 100,
  TIMEOUT_200: 200,
  TIMEOUT_300: 300,
  TIMEOUT_500: 500,
  TIMEOUT_1000: 1000,
  TIMEOUT_1500: 1500,
  TIMEOUT_2000: 2000,
  TIMEOUT_3000: 3000,
  TIMEOUT_4000: 4000,
  TIMEOUT_5000: 5000,
  TIMEOUT_10000: 10000,
  TIMEOUT_15000: 15000,
  TIMEOUT_30000: 30000,
  TIMEOUT_60000: 60000,
} as const
/**
 * The TIMEOUT names add nothing to this union, since their values also occur under TIMER names:
 * TIMEOUT_1500 and TIMER_ONE_AND_HALF_SECONDS are both 1500.
 */
export type TimerMs = (typeof TimerMs)[keyof typeof TimerMs]

/**
 * Members are not in numeric order: NUMBER_10 comes after NUMBER_98, so don't rely on the order of
 * Object.values. NUMBER_001 is 0.01, not 1.
 */
export const NumberConst = {
  NUMBER_NEGATIVE_80: -80,
  NUMBER_NEGATIVE_70: -70,
  NUMBER_NEGATIVE_60: -60,
  NUMBER_NEGATIVE_2: -2,
  NUMBER_NEGATIVE_1: -1,
  NUMBER_001: 0.01,
  NUMBER_0: 0,
  NUMBER_1: 1,
  NUMBER_2: 2,
  NUMBER_3: 3,
  NUMBER_4: 4,
  NUMBER_5: 5,
  NUMBER_6: 6,
  NUMBER_7: 7,
  NUMBER_8: 8,
  NUMBER_9: 9,
  NUMBER_11: 11,
  NUMBER_12: 12,
  NUMBER_14: 14,
  NUMBER_15: 15,
  NUMBER_16: 16,
  NUMBER_18: 18,
  NUMBER_19: 19,
  NUMBER_20: 20,
  NUMBER_24: 24,
  NUMBER_26: 26,
  NUMBER_28: 28,
  NUMBER_30: 30,
  NUMBER_32: 32,
  NUMBER_34: 34,
  NUMBER_44: 44,
  NUMBER_45: 45,
  NUMBER_48: 48,
  NUMBER_50: 50,
  NUMBER_60: 60,
  NUMBER_64: 64,
  NUMBER_70: 70,
  NUMBER_80: 80,
  NUMBER_90: 90,
  NUMBER_98: 98,
  NUMBER_10: 10,
  NUMBER_13: 13,
  NUMBER_21: 21,
  NUMBER_23: 23,
  NUMBER_25: 25,
  NUMBER_33: 33,
  NUMBER_37: 37,
  NUMBER_40: 40,
  NUMBER_46: 46,
  NUMBER_65: 65,
  NUMBER_71: 71,
  NUMBER_74: 74,
  NUMBER_99: 99,
  NUMBER_100: 100,
  NUMBER_103: 103,
  NUMBER_110: 110,
  NUMBER_112: 112,
  NUMBER_126: 126,
  NUMBER_136: 136,
  NUMBER_140: 140,
  NUMBER_146: 146,
  NUMBER_180: 180,
  NUMBER_200: 200,
  NUMBER_256: 256,
  NUMBER_300: 300,
  NUMBER_360: 360,
  NUMBER_365: 365,
  NUMBER_500: 500,
  NUMBER_600: 600,
  NUMBER_736: 736,
  NUMBER_1000: 1000,
  NUMBER_3600: 3600,
  NUMBER_10000: 10000,
} as const
/**
 * Covers just the listed values. 17 and 22 are not among them, and the result of a sum has type
 * number, which doesn't fit either.
 */
export type NumberConst = (typeof NumberConst)[keyof typeof NumberConst]

/**
 * Plain numbers, not masks: BIT_3 is 3, while the mask for that position is 1 << 3, or 8.
 * JavaScript takes shift counts modulo 32, so 1 << BIT_33 gives 2, and 1 << BIT_31 is negative.
 */
export const BitConst = {
  BIT_0: 0,
  BIT_1: 1,
  BIT_2: 2,
  BIT_3: 3,
  BIT_4: 4,
  BIT_5: 5,
  BIT_6: 6,
  BIT_7: 7,
  BIT_8: 8,
  BIT_9: 9,
  BIT_11: 11,
  BIT_13: 13,
  BIT_16: 16,
  BIT_21: 21,
  BIT_23: 23,
  BIT_25: 25,
  BIT_27: 27,
  BIT_29: 29,
  BIT_30: 30,
  BIT_31: 31,
  BIT_32: 32,
  BIT_33: 33,
  BIT_36: 36,
  BIT_37: 37,
  BIT_44: 44,
  BIT_56: 56,
  BIT_64: 64,
  BIT_66: 66,
  BIT_68: 68,
  BIT_100: 100,
} as const
export type BitConst = (typeof BitConst)[keyof typeof BitConst]

/**
 * Some lengths have two names, such as LENGTH_FIVE and LENGTH_5. Three and eight exist only as
 * words, and 50 only as digits.
 */
export const LengthConst = {
  LENGTH_ZERO: 0,
  LENGTH_ONE: 1,
  LENGTH_TWO: 2,
  LENGTH_THREE: 3,
  LENGTH_FOUR: 4,
  LENGTH_0: 0,
  LENGTH_1: 1,
  LENGTH_2: 2,
  LENGTH_4: 4,
  LENGTH_5: 5,
  LENGTH_50: 50,
  LENGTH_FIVE: 5,
  LENGTH_EIGHT: 8,
} as const
export type LengthConst = (typeof LengthConst)[keyof typeof LengthConst]

export const StepSize = {
  STEP_SIZE_ONE: 1,
  STEP_SIZE_TWO: 2,
  STEP_SIZE_EIGHT: 8,
} as const
export type StepSize = (typeof StepSize)[keyof typeof StepSize]

/**
 * INDEX_OF_NO is what indexOf returns when nothing matches. A match at the start gives 0, so
 * compare with -1 and don't test for truthiness.
 */
export const IndexOfConst = {
  INDEX_OF_NO: -1,
  INDEX_OF_ZERO: 0,
  INDEX_OF_ONE: 1,
} as const
export type IndexOfConst = (typeof IndexOfConst)[keyof typeof IndexOfConst]

/**
 * The first two suit the second argument of Array.splice: with 0 nothing is removed and new items
 * are inserted, with 1 a single item goes.
 */
export const SpliceConst = {
  SPLICE_INSERT: 0,
  SPLICE_DELETE: 1,
  FIVE: 5,
  SEVEN: 7,
} as const
export type SpliceConst = (typeof SpliceConst)[keyof typeof SpliceConst]

/**
 * Bases as parseInt and Number.toString take them: parseInt('1f', 16) is 31, and (5).toString(2)
 * is '101'.
 */
export const Radix = {
  HEX: 16,
  DECIMAL: 10,
  OCTAL: 8,
  BINARY: 2,
} as const
export type Radix = (typeof Radix)[keyof typeof Radix]

export const PagingConst = {
  PAGE_SIZE_1: 1,
  LOAD_SIZE_10: 10,
  TOTAL_0: 0,
} as const
export type PagingConst = (typeof PagingConst)[keyof typeof PagingConst]

/**
 * The steps are uneven: MILLION is followed by a number a hundred times as large, so a loop can't
 * assume a factor of ten. BYTE_1024 belongs to another scale, on which two steps make 1048576 and
 * not MILLION.
 */
export const MagnitudeConst = {
  ZERO: 0,
  TEN: 10,
  HUNDRED: 100,
  THOUSAND: 1000,
  TEN_THOUSAND: 10000,
  ONE_HUNDRED_THOUSAND: 100000,
  MILLION: 1000000,
  ONE_HUNDRED_MILLION: 100000000,
  BYTE_1024: 1024,
  CARRY_NUMBER_1: 1,
} as const
export type MagnitudeConst = (typeof MagnitudeConst)[keyof typeof MagnitudeConst]

export const MemoryConst = {
  MEMORY_CARRY_VALUE: 1024,
} as const
export type MemoryConst = (typeof MemoryConst)[keyof typeof MemoryConst]

export const IndexConst = {
  INDEX_ZERO: 0,
  INDEX_ONE: 1,
  INDEX_TWO: 2,
  INDEX_THREE: 3,
  INDEX_FOUR: 4,
} as const
export type IndexConst = (typeof IndexConst)[keyof typeof IndexConst]

export const DigitConst = {
  DIGIT_ZERO: 0,
  DIGIT_ONE: 1,
  DIGIT_TWO: 2,
  DIGIT_THREE: 3,
} as const
export type DigitConst = (typeof DigitConst)[keyof typeof DigitConst]

export const CountConst = {
  ZERO: 0,
  ONE: 1,
  TWO: 2,
  THREE: 3,
} as const
export type CountConst = (typeof CountConst)[keyof typeof CountConst]

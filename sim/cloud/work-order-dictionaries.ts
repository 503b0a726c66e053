/*
 * Turns the codes of work orders into Chinese or English labels. nameIn looks up a single label,
 * and dictionaryOf lists a whole dictionary as records with the help of nameIn. Codes pass through
 * Number, so '2' and 2 find the same entry. For an unknown dictionary the first gives an empty
 * string and the second undefined.
 */
import type { DictEntry } from '@/core/records/dictionary'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId } from '@/demo/world'

type Labels = Record<number, [zh: string, en: string]>

/** What work orders of both sites are described with. */
const dictionaries: Record<string, Labels> = {
  flowOrderType: { 1: ['故障运维工单', 'Fault'], 2: ['反馈工单', 'Feedback'] },
  flowOrderStatus: {
    1: ['待分配', 'To be assigned'],
    2: ['处理中', 'In progress'],
    3: ['待验证', 'To be verified'],
    4: ['已关闭', 'Closed'],
    5: ['待提交', 'Draft'],
  },
  processMethod: {
    1: ['整机更换', 'Device replaced'],
    2: ['配件更换或维修', 'Part replaced or repaired'],
    3: ['软件升级', 'Software updated'],
    4: ['误报', 'False alarm'],
    5: ['重复报修', 'Reported twice'],
    6: ['灾害恢复', 'Recovered after a disaster'],
    7: ['现场处理', 'Dealt with on site'],
    8: ['固件升级', 'Firmware updated'],
    9: ['参数下发', 'Parameters sent'],
  },
  phoneProcessMethod: { 21: ['远程指导', 'Guided by phone'], 22: ['远程重启', 'Restarted remotely'] },
  repairParts: { 1: ['风扇', 'Fan'], 2: ['显示屏', 'Display'], 3: ['直流开关', 'DC switch'] },
  faultType: { 1: ['硬件故障', 'Hardware'], 2: ['软件故障', 'Software'], 3: ['安装问题', 'Installation'] },
  faultTitle: {
    1: ['风扇异响', 'Fan is noisy'],
    2: ['风扇不转', 'Fan stands still'],
    3: ['屏幕不亮', 'Display stays dark'],
    4: ['无法并网', 'Does not connect to the grid'],
    5: ['通讯中断', 'No communication'],
  },
  workOrderStatus: {
    0: ['待受理', 'Received'],
    1: ['已发起', 'Created'],
    2: ['已完成', 'Completed'],
    3: ['已拒绝', 'Declined'],
    4: ['处理中', 'In progress'],
    5: ['待补充', 'More details needed'],
  },
  workOrderProgress: {
    0: ['我们会尽快处理您的工单。', 'We will look into it soon.'],
    1: ['您的工单已提交。', 'Your work order has been submitted.'],
    2: ['问题已解决。', 'The problem is solved.'],
    3: ['此工单无法受理。', 'We can not take this work order.'],
    4: ['工程师正在处理。', 'An engineer is working on it.'],
    5: ['请联系客服补充信息。', 'Please call the hotline with more details.'],
  },
  workOrderContactRole: {
    2: ['安装商', 'Installer'],
    3: ['经销商', 'Distributor'],
    1: ['终端用户', 'End user'],
  },
}

const isChinese = (lang: string) => chineseOrEnglish(lang) === 'zh_CN'

/** An entry's name in a dictionary; "" for none. */
export const nameIn = (dictionary: string, value: unknown, lang: string): string =>
  dictionaries[dictionary]?.[Number(value)]?.[isChinese(lang) ? 0 : 1] ?? ''

export function dictionaryOf(dictKey: string, lang: string): Partial<DictEntry>[] | undefined {
  const labels = dictionaries[dictKey]
  // The position sets both the ids and the type of dictValue, so a new dictionary belongs at the
  // end. flowOrderStatus is at 1: its ids run from recordId(81, 1) to recordId(81, 5) and its
  // values are texts, while flowOrderType at 0 has numbers. The ten dictionaries take up 80 to 89;
  // an eleventh would reach 90, which GROUPS in standing-orders.ts uses.
  const place = Object.keys(dictionaries).indexOf(dictKey)
  // Object.keys gives integer keys in ascending order however they are written, so
  // workOrderContactRole lists 1, 2, 3.
  return (
    labels &&
    Object.keys(labels).map((value) => ({
      id: recordId(80 + place, Number(value)),
      dictKey,
      // Texts and numbers both come.
      dictValue: place % 2 ? value : Number(value),
      labelName: nameIn(dictKey, value, lang),
    }))
  )
}

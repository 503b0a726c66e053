/** How work that takes its time goes, by the number of questions about it: seconds would make tests wait, or race. */
export interface Course {
  /** What the routes call it, such as "upgrade" or "payment". */
  kind: string
  /** The question at which it ends; as its route has it unless given. */
  at?: number
  ends?: 'done' | 'refused' | 'never'
  /** Why it was refused. */
  reason?: string
}

export interface Work {
  courses: Map<string, Course>
  /** Questions so far, by kind and id. */
  asked: Map<string, number>
}

export const createWork = (): Work => ({ courses: new Map(), asked: new Map() })

export interface Progress {
  state: 'running' | 'done' | 'refused'
  /** Progress from 0 to 100. */
  percent: number
  reason: string
}

/** Counts a question about one batch, upgrade or payment, and answers it. It ends at question `usual` unless a test says otherwise. */
export function progressOf({ work }: { work: Work }, kind: string, id: string, usual = 3): Progress {
  const { at = usual, ends = 'done', reason = '' } = work.courses.get(kind) ?? {}
  const key = `${kind} ${id}`
  const asked = (work.asked.get(key) ?? 0) + 1
  work.asked.set(key, asked)
  if (ends === 'never' || asked < at) {
    return { state: 'running', percent: Math.min(99, Math.floor((100 * asked) / at)), reason: '' }
  }
  return { state: ends, percent: ends === 'done' ? 100 : Math.floor((100 * (at - 1)) / at), reason }
}

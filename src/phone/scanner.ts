import type { Capability } from './capability'

export type CodeFormat = 'qr_code' | 'code_128' | 'ean_13' | 'ean_8'

export interface ScanResult {
  text: string
  format: CodeFormat
}

export interface ScanView {
  /** False when the phone has no torch that an app may use. */
  setTorch(on: boolean): Promise<boolean>
  /** Frees the camera. */
  close(): void
}

export interface Scanner extends Capability {
  /**
   * Fills an element with the camera's picture and reads codes from it until it is closed.
   * Rejects as denied when the user refuses the camera.
   */
  open(
    element: HTMLElement,
    options: { formats?: CodeFormat[]; onResult: (result: ScanResult) => void },
  ): Promise<ScanView>
  /** Reads a picture; nothing when it shows no code. */
  readImage(path: string, formats?: CodeFormat[]): Promise<ScanResult | undefined>
}

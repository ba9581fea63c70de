/**
 * A row of a picker's column, with the text to show, the value it stands for and optional rows
 * below it.
 */
export interface WheelOption {
  text: string
  value: string | number
  children?: WheelOption[]
}

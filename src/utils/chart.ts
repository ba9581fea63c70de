/*
 * Turns a page's short description of a line or column chart into a complete ECharts option.
 * `chartOption` fills in the defaults, pools the values of all series to choose the divisions of
 * the one value axis, and labels that axis through `axisText`. It builds a new object on each call
 * and draws nothing itself. The ECharts imports are types only, so they load no code.
 */
import type { BarSeriesOption, LineSeriesOption } from 'echarts/charts'
import type {
  DataZoomComponentOption,
  GridComponentOption,
  LegendComponentOption,
  TooltipComponentOption,
} from 'echarts/components'
import type { ComposeOption } from 'echarts/core'

export type ChartType = 'line' | 'column'
/**
 * A numeric text counts as its number when the axis is worked out.
 */
export type ChartValue = number | string

/** What a page says about its chart: categories and series are enough. Lengths are px. */
export interface ChartOpts {
  categories?: string[]
  series?: { name: string; data: ChartValue[] }[]
  /** of the series, in place of the theme's colour */
  color?: string[]
  /**
   * Lines between the categories appear only when `disableGrid` is exactly false. `itemCount`
   * matters only with `enableScroll`, and is 5 if left out.
   */
  xAxis?: { disableGrid?: boolean; itemCount?: number }
  /**
   * Lines are dashed unless `gridType` is solid, with dashes and gaps of `dashLength`, 2 by
   * default. A given `splitNumber` replaces the computed one.
   */
  yAxis?: { gridType?: 'dash' | 'solid'; dashLength?: number; splitNumber?: number }
  legend?: { show?: boolean }
  extra?: {
    /**
     * Curved unless `type` is straight, and 2 wide by default.
     */
    line?: { type?: 'curve' | 'straight'; width?: number }
    /**
     * Without a width ECharts chooses one, and no column gets wider than 24. The two `activeBg`
     * values style the shadow behind the touched category.
     */
    column?: { type?: 'group'; width?: number; activeBgColor?: string; activeBgOpacity?: number }
  }
  /** top, right, bottom, left */
  padding?: [number, number, number, number]
  /** shows `xAxis.itemCount` categories at once, the latest first, and scrolls sideways */
  enableScroll?: boolean
  /** redraws a second while scrolling */
  touchMoveLimit?: number
  /** false shows no value on touch */
  ontap?: boolean
}

type Option = ComposeOption<
  | BarSeriesOption
  | LineSeriesOption
  | DataZoomComponentOption
  | GridComponentOption
  | LegendComponentOption
  | TooltipComponentOption
>

/** How many divisions the value axis gets. */
export function chartSplitNumber(values: ChartValue[]): number {
  // Needed first, as the range of no values would come out as -Infinity.
  if (!values.length) return 5
  const numbers = values.map(Number)
  const range = Math.max(...numbers) - Math.min(...numbers)
  // A small range serves as its own count, so 0 to 4 gets 4 divisions. It may be a fraction: 1 to
  // 3.5 gives 2.5, which `chartOption` rounds to 3, and it never goes below 1 there.
  return range === 0 || range >= 5 ? 5 : range
}

/**
 * The largest must come first, since the first unit that fits is taken; otherwise 120000000 would
 * read 12000万.
 */
const units: [size: number, name: string][] = [
  [1e8, '亿'],
  [1e4, '万'],
]

/** A number beside the value axis: 25000 gives 2.5万. */
export function axisText(value: number): string {
  // The absolute value lets negative numbers find their unit too; below 10000 nothing fits and the
  // number stays as it is.
  const [size, name] = units.find(([least]) => Math.abs(value) >= least) ?? [1, '']
  // `Number` drops the zeros that `toFixed` adds, so 2.50 becomes 2.5.
  return Number((value / size).toFixed(2)) + name
}

const ink = '#667080'
const rule = '#e4e7ec'
const text = { color: ink, fontSize: 11 }

/**
 * `themeColor` is only the first of the default colours, and `opts.color` replaces them all.
 */
export function chartOption(type: ChartType, opts: ChartOpts, themeColor: string): Option {
  const { categories = [], series = [], xAxis = {}, yAxis = {}, extra = {}, padding = [20, 0, 0, 0] } = opts
  const values = series.flatMap(one => one.data)
  // The legend shows unless it is switched off, and then adds 28 px to the bottom padding to make
  // room for itself.
  const named = opts.legend?.show !== false
  // Without scrolling the window equals the number of categories, so the test at `dataZoom` fails
  // and no zoom is set.
  const inView = opts.enableScroll ? (xAxis.itemCount ?? 5) : categories.length
  const { line = {}, column = {} } = extra

  // Categories and data are copied, so the option does not share its arrays with the page. If all
  // values are whole, the axis steps by at least 1. The window ends at the last category: 9
  // categories with 5 in view run from index 4 to 8. Its throttle is in milliseconds, so 60
  // redraws a second become about 16.7.
  return {
    color: opts.color ?? [themeColor, '#0b7a3b', '#e8830c'],
    animationDuration: 300,
    grid: {
      top: padding[0],
      right: padding[1],
      bottom: padding[2] + (named ? 28 : 0),
      left: padding[3],
      outerBoundsMode: 'same',
      outerBoundsContain: 'axisLabel',
    },
    legend: { show: named, bottom: padding[2], icon: 'circle', itemWidth: 8, itemHeight: 8, textStyle: text },
    tooltip: {
      show: opts.ontap !== false,
      trigger: 'axis',
      confine: true,
      valueFormatter: String,
      textStyle: { color: '#1d2129', fontSize: 12 },
      axisPointer: {
        type: type === 'column' ? 'shadow' : 'line',
        lineStyle: { color: ink },
        shadowStyle: { color: column.activeBgColor ?? '#000', opacity: column.activeBgOpacity ?? 0.05 },
      },
    },
    xAxis: {
      type: 'category',
      data: [...categories],
      axisLabel: { ...text, hideOverlap: true },
      axisLine: { lineStyle: { color: rule } },
      axisTick: { show: false },
      splitLine: { show: xAxis.disableGrid === false, lineStyle: { color: rule } },
    },
    yAxis: {
      type: 'value',
      splitNumber: Math.max(1, Math.round(yAxis.splitNumber ?? chartSplitNumber(values))),
      minInterval: values.every(value => Number.isInteger(Number(value))) ? 1 : 0,
      axisLabel: { ...text, formatter: axisText },
      splitLine: {
        lineStyle: { color: rule, type: yAxis.gridType === 'solid' ? 'solid' : Array(2).fill(yAxis.dashLength ?? 2) },
      },
    },
    dataZoom:
      inView < categories.length
        ? {
            id: 'scroll',
            type: 'inside',
            startValue: categories.length - inView,
            endValue: categories.length - 1,
            filterMode: 'none',
            zoomLock: true,
            zoomOnMouseWheel: false,
            preventDefaultMouseMove: false,
            throttle: 1000 / (opts.touchMoveLimit ?? 60),
          }
        : [],
    series: series.map(({ name, data }) =>
      type === 'column'
        ? {
            id: name,
            type: 'bar',
            name,
            data: [...data],
            barWidth: column.width,
            barMaxWidth: 24,
            itemStyle: { borderRadius: [3, 3, 0, 0] },
          }
        : {
            id: name,
            type: 'line',
            name,
            data: [...data],
            smooth: line.type !== 'straight',
            smoothMonotone: 'x',
            symbol: 'circle',
            symbolSize: 6,
            lineStyle: { width: line.width ?? 2 },
            areaStyle: { opacity: 0.08 },
          },
    ),
  }
}

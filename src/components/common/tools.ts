/*
 * Describes the buttons of an editor's toolbar and works out their state. A table joins an icon
 * and a label with an optional format, given as a name and a value, and a list of default names
 * picks from its keys. Two pure functions hold a tool against the formats in force: one tells
 * whether it is lit, the other what a tap sets. The second asks the first whether a tap has to
 * switch the format off.
 */
import type { Component } from 'vue'
import AlignCenter from '~icons/ri/align-center'
import AlignJustify from '~icons/ri/align-justify'
import AlignLeft from '~icons/ri/align-left'
import AlignRight from '~icons/ri/align-right'
import Background from '~icons/ri/mark-pen-line'
import Bold from '~icons/ri/bold'
import Clear from '~icons/ri/delete-bin-line'
import Color from '~icons/ri/font-color'
import Dated from '~icons/ri/calendar-line'
import Divider from '~icons/ri/separator'
import Font from '~icons/ri/font-size'
import H1 from '~icons/ri/h-1'
import H2 from '~icons/ri/h-2'
import H3 from '~icons/ri/h-3'
import H4 from '~icons/ri/h-4'
import H5 from '~icons/ri/h-5'
import H6 from '~icons/ri/h-6'
import Image from '~icons/ri/image-add-line'
import Indent from '~icons/ri/indent-increase'
import Italic from '~icons/ri/italic'
import ListBullet from '~icons/ri/list-unordered'
import ListCheck from '~icons/ri/list-check-2'
import ListOrdered from '~icons/ri/list-ordered'
import Outdent from '~icons/ri/indent-decrease'
import Preview from '~icons/ri/eye-line'
import Redo from '~icons/ri/arrow-go-forward-line'
import Remove from '~icons/ri/format-clear'
import Rtl from '~icons/ri/text-direction-r'
import Strike from '~icons/ri/strikethrough'
import Sub from '~icons/ri/subscript'
import Super from '~icons/ri/superscript'
import Underline from '~icons/ri/underline'
import Undo from '~icons/ri/arrow-go-back-line'

/**
 * The two optional fields don't depend on each other: bold has a format and isn't silent, font is
 * silent and has no format.
 */
export interface EditorTool {
  icon: Component
  label: string
  /** the name and value of a format; one without value is switched on or off */
  format?: [name: string, value?: string | number]
  /** its label isn't told after a tap */
  silent?: boolean
}

/**
 * Without a value the pair holds undefined in second place, which isActive and nextValue read as
 * true, so a switch such as bold needs no value here.
 */
const format = (icon: Component, label: string, name: string, value?: string | number): EditorTool => ({
  icon,
  label,
  format: [name, value],
})
const silent = (tool: EditorTool): EditorTool => ({ ...tool, silent: true })

/** What stands in the toolbar, by name. A tool without a format is an action of the editor's own. */
export const editorTools: Record<string, EditorTool> = {
  bold: format(Bold, '加粗', 'bold'),
  italic: format(Italic, '斜体', 'italic'),
  underline: format(Underline, '下滑线', 'underline'),
  strike: format(Strike, '删除线', 'strike'),
  'align-left': format(AlignLeft, '居左', 'align', 'left'),
  'align-center': format(AlignCenter, '居中', 'align', 'center'),
  'align-right': format(AlignRight, '居右', 'align', 'right'),
  'align-justify': format(AlignJustify, '平铺', 'align', 'justify'),
  remove: { icon: Remove, label: '清除格式' },
  font: { icon: Font, label: '字体大小', silent: true },
  color: { icon: Color, label: '颜色', silent: true },
  backgroundColor: { icon: Background, label: '背景色', silent: true },
  image: { icon: Image, label: '图片', silent: true },
  clear: { icon: Clear, label: '清空' },
  preview: { icon: Preview, label: '预览', silent: true },
  date: { icon: Dated, label: '插入日期' },
  'list-check': silent(format(ListCheck, '待办列表', 'list', 'unchecked')),
  'list-ordered': silent(format(ListOrdered, '编号列表', 'list', 'ordered')),
  'list-bullet': silent(format(ListBullet, '项目列表', 'list', 'bullet')),
  undo: { icon: Undo, label: '撤销' },
  redo: { icon: Redo, label: '重做' },
  outdent: silent(format(Outdent, '减少缩进', 'indent', '-1')),
  indent: silent(format(Indent, '增加缩进', 'indent', '+1')),
  divider: { icon: Divider, label: '插入分割线' },
  ...Object.fromEntries(
    [H1, H2, H3, H4, H5, H6].map((icon, at) => [`h${at + 1}`, silent(format(icon, `标题${at + 1}`, 'header', at + 1))]),
  ),
  sub: silent(format(Sub, '下标', 'script', 'sub')),
  super: silent(format(Super, '上标', 'script', 'super')),
  rtl: silent(format(Rtl, '从右到左', 'direction', 'rtl')),
}

/**
 * These have to be keys of editorTools. The compiler doesn't check it, because the keys there are
 * plain strings.
 */
export const defaultTools = [
  'bold',
  'italic',
  'underline',
  'strike',
  'align-left',
  'align-center',
  'align-right',
  'remove',
  'font',
  'color',
  'backgroundColor',
  'image',
  'clear',
]

export type Formats = Record<string, unknown>

/**
 * A tool without a format is never lit. For the others the value in force must be strictly equal,
 * so a header given as '2' would not light h2, whose value is the number 2.
 */
export function isActive({ format }: EditorTool, formats: Formats): boolean {
  if (!format) return false
  const [name, value = true] = format
  // Left is what a text without an align has, so {} lights align-left, while { align: 'center' }
  // doesn't. For other names the fallback is false, which equals no tool's value.
  return (formats[name] ?? (name === 'align' && 'left')) === value
}

/** What a tap on a tool sets: the direction and the switches go off again. */
export function nextValue(tool: EditorTool, formats: Formats): unknown {
  // The tool must have a format: destructuring undefined throws here.
  const [name, value = true] = tool.format!
  // Left is set by taking align away, which is the state that isActive reads as left.
  if (value === 'left') return false
  // A lit bold or rtl gives false, but a lit align-center gives 'center' again and a lit h2 gives
  // 2.
  return (value === true || name === 'direction') && isActive(tool, formats) ? false : value
}

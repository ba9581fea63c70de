declare module '@/composables/useHandOff' {
  interface HandOffs {
    /** HTML for pages/common/editor, and its answer */
    commonEditor: { content: string; title?: string }
    /** a long plain text for pages/common/text, and its answer */
    commonText: {
      content: string
      title?: string
      placeholder?: string
      maxlength?: number | string
      /** of the field, in px */
      height?: number | string
    }
  }
}

export {}

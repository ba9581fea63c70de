import { defineAsyncComponent, onMounted, onUnmounted } from 'vue'
import type { Component } from 'vue'
import { hideLoading, loading, toast } from '@/platform/feedback'

/**
 * A view over the whole app whose code comes with its first opening. Without the code it closes again and says why;
 * the next opening tries anew.
 */
export const laterView = (loader: () => Promise<Component>, close: () => void) =>
  defineAsyncComponent({
    loader,
    loadingComponent: {
      setup() {
        loading()
        onUnmounted(hideLoading)
        return () => null
      },
    },
    errorComponent: {
      setup() {
        onMounted(() => {
          close()
          // after what the opener says about a view that was left
          setTimeout(() => toast({ title: '加载失败，请检查网络后重试' }))
        })
        return () => null
      },
    },
  })

import { ref } from 'vue'
import { scanText } from '@/utils/methods/scan'

/** Codes that were scanned, each until it has ended: the next one needn't wait for what becomes of those before. */
export function useScans() {
  const scans = ref<{ id: number; code: string; posting?: boolean }[]>([])
  let last = 0

  async function scan() {
    const code = await scanText('扫码失败')
    if (code) scans.value.push({ id: ++last, code })
  }
  const end = (id: number) => (scans.value = scans.value.filter(one => one.id !== id))
  return { scans, scan, end }
}

import { useOnce } from '@/composables/useOnce'
import type { Scalar } from '@/api/endpoint'
import {
  applyStatus,
  manageDelete,
  manageMerchEditGet,
  manageMerchList,
  merchApplyDetail,
  merchApplyList,
  merchApplyProcess,
} from '@/api/merch'
import type { ReviewStep } from '@/api/merch'
import { is } from '@/utils/flags'
import { seek } from '@/utils/outcome'

const page = { page: 1, pagesize: 50 }

/**
 * The steps of an application's review, each by its name and the state to which it leads. After a lost answer the state
 * tells whether the step was made.
 */
export const useReview = (id: Scalar) => (name: string, state: number) =>
  useOnce((step: ReviewStep) => merchApplyProcess({ id, ...step }), {
    name: () => name,
    about: `入驻申请 ${id}`,
    look: () => merchApplyDetail({ id }),
    made: (_, { data }) => is(data.check_status, state),
  })

/** Deletes a refused application; its name finds it in the list, as long as it is there. */
export const useApplicationRemoval = (id: Scalar, nameOf: () => string | undefined) =>
  useOnce(() => merchApplyProcess({ id, action: 'delete' }), {
    name: () => '删除申请记录',
    about: `入驻申请 ${id}`,
    look: () =>
      seek(
        id,
        () => merchApplyDetail({ id }, false),
        () => merchApplyList({ ...page, check_status: applyStatus.refused, keywords: nameOf() }, false),
      ),
    made: (_, { exists }) => !exists,
  })

export const useRemoval = (id: Scalar, nameOf: () => string | undefined) =>
  useOnce(() => manageDelete({ id }), {
    name: () => '删除商户',
    about: `商户 ${id}`,
    look: () =>
      seek(
        id,
        () => manageMerchEditGet({ id }, false),
        () => manageMerchList({ ...page, is_delete: 0, keywords: nameOf() }, false),
      ),
    made: (_, { exists }) => !exists,
  })

/*
 * Keeps a member's answers to the shop's extra questions and shows them next to the questions.
 * Answers are stored on the member under the field's number; formOf joins them with the field
 * definitions for the detail page, and the edit route replaces one at a time. The seed needs
 * shop.members to be filled.
 */
import { memberFormEdit } from '../../src/api/member-detail'
import type { FormAnswers } from '../../src/api/member-detail'
import { answers, find, number, refuse, text } from '../routes'
import type { Area } from '../routes'
import type { Shop } from '../shop'
import type { Member } from './member'

interface Field {
  id: number
  type: string
  title: string
  placeholder?: string
  required?: number
  options?: string[]
}

/** What the shop asks its members beside the usual. */
const fields: Field[] = [
  { id: 1, type: 'text', title: '常去门店', placeholder: '请填写常去的门店', required: 1 },
  { id: 2, type: 'radio', title: '家庭人数', options: ['1-2人', '3-4人', '5人以上'] },
  { id: 3, type: 'checkbox', title: '饮食偏好', options: ['少糖', '无麸质', '素食', '有机'] },
  { id: 4, type: 'date', title: '纪念日' },
]

declare module './member' {
  interface Member {
    /** answers by the number of the form's field */
    form?: Record<number, unknown>
  }
}

/** A member's answers in the form of the shop, if it has one. */
export function formOf(shop: Shop, { form = {} }: Member): { content: FormAnswers } | undefined {
  if (shop.id !== 101) return undefined
  const filled = fields.map(field => {
    // An unanswered checkbox field gets an empty list, the other types an empty text. Fields with
    // options carry the value a second time as show_value.
    const value = form[field.id] ?? (field.type === 'checkbox' ? [] : '')
    return [field.id, { ...field, value, ...(field.options && { show_value: value }) }] as const
  })
  return { content: Object.fromEntries(filled) }
}

export const memberForms: Area = {
  seed(shop) {
    // The remainders spread the answers: index 4 gets the first shop (4 % 2 = 0) and the second
    // household size (4 % 3 = 1).
    shop.members.slice(0, 12).forEach((member, index) => {
      member.form = { 1: ['滨江店', '城西店'][index % 2], 2: fields[1]!.options![index % 3], 3: ['少糖', '有机'] }
    })
  },

  routes: [
    answers(memberFormEdit, ({ shop, query }) => {
      const member = find(shop.members, query.member_id, '会员不存在或已被删除')
      const { id, title, required, options } = find(fields, query.id, '表单项不存在')
      // A single value and a list both become a flat list of texts without the empty ones. An
      // empty answer is thus refused for a required field, yet passes the check of options below.
      const chosen = [query.value ?? ''].flat().map(text).filter(Boolean)
      if (number(required) && !chosen.length) refuse(`请填写${title}`)
      if (options && !chosen.every(one => options.includes(one))) refuse(`${title}的选项不存在`)
      // Copying the old answers first keeps those to the other fields.
      member.form = { ...member.form, [id]: query.value }
    }),
  ],
}

// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { agentCells, agentQuery, noAgentFilters } from './filters'

// `agentQuery` drops the count that belongs to the other list, so a value left in the form cannot
// narrow the wrong one.
test('each list asks for its own people, by its own count of orders', () => {
  const chosen = { ...noAgentFilters(), commission_order: '5', order_num: '2' }
  const approved = agentQuery('list', { ...chosen, is_black: 'yes' })
  expect(approved).toMatchObject({ status: 1, is_black: 1, commission_order: '5', 'create_time[0]': '' })
  expect(approved).not.toHaveProperty('order_num')
  const waiting = agentQuery('check', { ...chosen, is_black: 'no' })
  // "no" has to arrive as the text '0', while "yes" above is the number 1.
  expect(waiting).toMatchObject({ status: 0, is_black: '0', order_num: '2' })
  expect(waiting).not.toHaveProperty('commission_order')
  expect(agentQuery('check', noAgentFilters()).is_black).toBe('')
})

test('every cell changes a value that its list sends', () => {
  for (const kind of ['list', 'check'] as const) {
    const sent = agentQuery(kind, noAgentFilters())
    for (const cell of agentCells(kind, [])) {
      // A cell names either a pair of fields or one field; a cell with neither adds nothing to
      // check.
      const fields = 'from' in cell ? [cell.from, cell.until] : 'field' in cell ? [cell.field] : []
      for (const field of fields) expect(Object.keys(sent)).toContain(field)
    }
  }
})

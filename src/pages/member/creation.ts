/*
 * Keeps the form from which a member is created: its blank state, its check, the cells that edit
 * it, and the reshaping of what was typed. Data runs from the blank form through the cells into
 * the check, then on to a list of pictures or to a record that stands for the new member
 * elsewhere. Nothing is remembered between calls, so lists, rights and the card's text must be
 * handed in each time.
 */
import type { Scalar } from '@/api/endpoint'
import type { Named } from '@/api/goods-form'
import type { MemberCard, MemberCreateForm, MemberRecord } from '@/api/member'
import type { CellList } from '@/components/base/cells'
import { firstBroken, namesOf } from '@/utils/codes'

/** The form of a new member, with one picture at most. */
export type NewMember = Omit<MemberCreateForm, 'avatar'> & { avatar: string }

export type ChosenCard = MemberCard & { optionId: Scalar; optionName: string }

/**
 * Built anew on each call, so that no two forms share one `tag_ids` array.
 */
export const newMember = (): NewMember => ({
  mobile: '',
  password: '',
  password1: '',
  mobile_verified: false,
  level_id: '',
  member_card_option_id: '',
  tag_ids: [],
  balance: '',
  credit: '',
  avatar: '',
  nickname: '',
  realname: '',
  birthday: '',
  remark: '',
})

/**
 * Emptiness is tested before the format because an empty number breaks both rules. With "12345"
 * and no confirmation, the last three rules are all broken and the text for the short password is
 * the one given.
 */
export const faultOf = ({ mobile, password, password1 }: NewMember) =>
  firstBroken([
    [!mobile, '请填写手机号码'],
    [!/^1\d{10}$/.test(mobile), '手机号码格式不正确'],
    [password.length < 6, '请输入6位及以上的登录密码'],
    [password1.length < 6, '请输入确认登录密码'],
    [password !== password1, '两次登录密码输入不一致'],
  ])

interface Offered {
  /** absent while they are on their way */
  levels?: Named[]
  /**
   * Missing means still loading, while an empty array counts as arrived, since `awaited` only asks
   * whether there is a list.
   */
  tags?: Named[]
  /** the chosen card and its terms */
  card: string
  chooseCard: () => void
  may: { card: boolean; balance: boolean; credit: boolean }
}

/**
 * A right that is missing leaves `false` in the cell's place. An empty `card` spreads to nothing,
 * so `side` is set only once a card is chosen.
 */
export const cellsOf = ({ levels, tags, card, chooseCard, may }: Offered): CellList<NewMember> => [
  {
    title: '手机号码',
    field: 'mobile',
    input: 'phone',
    max: 11,
    placeholder: '请填写11位手机号码',
    star: true,
    side: 'verified',
  },
  { title: '登录密码', slot: 'password', star: true, typed: true },
  { title: '确认登录密码', slot: 'again', star: true, typed: true },
  { title: '会员等级', field: 'level_id', choices: levels, awaited: !levels, search: true },
  { title: '会员标签', field: 'tag_ids', choices: tags, awaited: !tags, multiple: true },
  may.card && { title: '会员卡', shown: card, none: '请选择', open: chooseCard, ...(card && { side: 'card' }) },
  may.balance && { title: '余额', field: 'balance', input: 'decimal', placeholder: '请填写初始余额' },
  may.credit && { title: '积分', field: 'credit', input: 'whole', placeholder: '请填写初始积分' },
  { title: '头像', slot: 'avatar' },
  { title: '昵称', field: 'nickname', input: 'text', placeholder: '请填写昵称' },
  { title: '真实姓名', field: 'realname', input: 'text', placeholder: '请填写真实姓名' },
  { title: '生日', field: 'birthday', time: 'birthday' },
  { title: '备注', field: 'remark', input: 'long', placeholder: '请填写备注' },
]

/** A picture that was taken out again leaves an empty list. */
export const picturesOf = ({ avatar }: NewMember) => [avatar].flat().filter(Boolean)

/** The new member for a page that asked for one. */
export const pickedMember = (id: Scalar, { mobile, level_id, balance, credit }: NewMember, levels: Named[]) =>
  ({
    id,
    nickname: mobile,
    balance: balance || 0,
    credit: credit || 0,
    level_name: namesOf(levels, level_id),
    level_id,
  }) as MemberRecord

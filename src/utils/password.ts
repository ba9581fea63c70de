const fits = (password: string) => password.length >= 6 && password.length <= 20

/** The first rule that a new password and its confirmation break. */
export function passwordFault(password: string, confirmation: string) {
  if (!fits(password)) return '请输入6-20位的密码'
  if (!fits(confirmation)) return '请输入6-20位的确认密码'
  if (password !== confirmation) return '两次密码输入的不一致'
}

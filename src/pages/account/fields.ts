import type { Profile, ProfileChange, ProfileEntry } from '@/api/account'

/** The shop's own name for a field goes before the usual one. */
export const nameOf = ({ diy_name, name }: ProfileEntry) => diy_name || name

const valuesOf = (entries: ProfileEntry[]) =>
  Object.fromEntries(entries.map(({ field, value }) => [field, value ?? '']))

/** The whole profile as it is saved: the fields that the shop has added stand apart. */
export function profileChange({ profiles, avatar }: Profile): ProfileChange {
  const isOwn = ({ diy }: ProfileEntry) => Number(diy) === 1
  return {
    profiles: valuesOf(profiles.filter(entry => !isOwn(entry))),
    diy_profiles: valuesOf(profiles.filter(isOwn)),
    avatar,
  }
}

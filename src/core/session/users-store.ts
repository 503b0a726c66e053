import { ref } from 'vue'
import { defineStore } from 'pinia'
import type { StateTree } from 'pinia'
import { PermissionLevel } from '@/core/enums'
import { phone } from '@/phone'

/** A user as the sign-in knows it, and as it is remembered on the phone. */
export interface UserInformation {
  permissionLevel: number
  userName?: string
  nickname?: string
  /** The password stands in memory for the login form, and is stored only in the phone's secure storage. */
  password?: string
  id?: string | number
  tenantId?: string
  rememberPassword?: boolean
  roleKey?: string
  phone?: string
  checkedPrivacy?: boolean
  /** What the account still lacks; 0 when nothing. */
  lackInfoType?: number
  email?: string
  organizationId?: string | number
}

/** An entry of the menu tree that the server grants. */
export interface MenuRecord {
  id?: string | number
  /** A text where a number would lose digits. */
  appId?: string | number
  name?: string
  permission?: string
  url?: string
  icon?: string
  children?: MenuRecord[]
  [field: string]: unknown
}

export type ParentAccount = { id: string | number; userName: string }

const copied = [
  'userName',
  'nickname',
  'password',
  'id',
  'tenantId',
  'rememberPassword',
  'roleKey',
  'phone',
  'checkedPrivacy',
  'lackInfoType',
  'email',
  'organizationId',
] as const

const secureKey = (userName: string) => `password:${userName}`
const signedOut = (): UserInformation => ({ permissionLevel: PermissionLevel.DEFAULT })

export const useUsersStore = defineStore(
  'users',
  () => {
    const token = ref('')
    /** Good for the change of a weak password and nothing else. In memory only: a reload must not make a sign-in of it. */
    const passingToken = ref('')
    const userInformation = ref<UserInformation>(signedOut())
    const allRememberPasswordUsers = ref<UserInformation[]>([])
    const loginSubUsersList = ref<ParentAccount[]>([])
    /** Undefined when a reply brought no list: every tab is shown then. */
    const menuPermissions = ref<MenuRecord[] | undefined>([])
    const buttonsPermissions = ref<string[] | undefined>([])

    function setUserInfo(info: Partial<UserInformation>): void {
      const next = { ...userInformation.value }
      for (const field of copied) Object.assign(next, { [field]: info[field] })
      next.permissionLevel = info.permissionLevel ?? PermissionLevel.DEFAULT
      userInformation.value = next
    }

    /** A remembered account replaces its older entry and is offered last. */
    async function rememberUser(user: UserInformation): Promise<void> {
      allRememberPasswordUsers.value = [
        ...allRememberPasswordUsers.value.filter((other) => other.userName !== user.userName),
        user,
      ]
      await storePassword(user)
    }

    async function forgetUser(userName: string): Promise<void> {
      allRememberPasswordUsers.value = allRememberPasswordUsers.value.filter(
        (user) => user.userName !== userName,
      )
      await phone.secure.remove(secureKey(userName)).catch(() => undefined)
    }

    /** After a restart the records come without passwords; the phone's secure storage still has them. */
    async function restorePasswords(): Promise<void> {
      const users = [userInformation.value, ...allRememberPasswordUsers.value]
      // Written by an earlier version.
      const isInClear = users.some(({ password }) => password)
      await Promise.all(
        users.map(async (user) => {
          if (!user.userName) return
          if (user.password) return storePassword(user)
          user.password = await phone.secure.get(secureKey(user.userName)).catch(() => undefined)
        }),
      )
      // A change has the record written anew, without passwords.
      if (isInClear) allRememberPasswordUsers.value = [...allRememberPasswordUsers.value]
    }

    return {
      token,
      passingToken,
      userInformation,
      allRememberPasswordUsers,
      loginSubUsersList,
      menuPermissions,
      buttonsPermissions,
      setUserInfo,
      rememberUser,
      forgetUser,
      restorePasswords,
      updateToken: (value: string) => void (token.value = value),
      clearToken: () => void (token.value = ''),
      removeUserInfo: () => void (userInformation.value = signedOut()),
      setLoginSubUsersList(parent?: ParentAccount): void {
        if (parent) loginSubUsersList.value.push(parent)
        else loginSubUsersList.value.pop()
      },
      updateUserMenuPermissions: (list?: MenuRecord[]) =>
        void (menuPermissions.value = list?.filter(Boolean)),
      updateButtonsPermissions: (list?: string[]) => void (buttonsPermissions.value = list),
    }
  },
  {
    persist: {
      pick: ['token', 'userInformation', 'allRememberPasswordUsers', 'menuPermissions', 'buttonsPermissions'],
      serializer: { serialize: withoutPasswords, deserialize: JSON.parse },
    },
  },
)

function withoutPasswords(state: StateTree): string {
  return JSON.stringify(state, (key, value) => (key === 'password' ? undefined : value))
}

async function storePassword(user: UserInformation): Promise<void> {
  if (!user.userName || !user.password || !user.rememberPassword) return
  // A phone without secure storage keeps no password: the login form asks for it.
  await phone.secure.set(secureKey(user.userName), user.password).catch(() => undefined)
}

export const getUsersStore = useUsersStore

/** Taken before a request: tells afterwards whether its answer still concerns whoever is signed in. */
export function thisUser(): () => boolean {
  const { token } = useUsersStore()
  return () => useUsersStore().token === token
}

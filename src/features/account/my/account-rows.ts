/*
 * Builds the rows of the account page from the user's record, the current site, the user's
 * permissions and the phone. `groups` is computed, so a record that `queryUserInfo` brings makes
 * the rows anew; the binding works on that same record and reloads it through the same function. A
 * tap either opens a route directly or passes through `onceRead`, which makes sure that the record
 * has an id before something is changed.
 */
import { computed } from 'vue'
import { UserRole } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isInternationalSite } from '@/core/locale/locale-store'
import { usePage } from '@/core/navigation/page'
import { ofSite } from '@/core/navigation/twins'
import type { RouteName } from '@/core/routes'
import { hasButtonPermission } from '@/core/session/permissions'
import { isFirm } from '@/core/session/roles'
import { isIOS } from '@/core/validate/platform'
import { phone } from '@/phone'
import { useThirdPartyBinding } from './third-party-binding'
import { useUserDetails } from './user-details'

/**
 * Without `tap` a row only tells; without `value`, as for the password, it only leads on.
 */
interface AccountRow {
  /** A translation key. */
  label: string
  value?: string
  tap?: () => unknown
}

/**
 * With `||` an empty string turns into dashes too, not just null and undefined.
 */
const orDashes = (value?: string | null) => value || '--'

/** Where a phone does not tell, the sign-in with WeChat does. */
const hasWeChat = () =>
  phone.apps.isInstalled({ packageName: 'com.tencent.mm', scheme: 'weixin://' }) ?? phone.signIn.has('weixin')

/** What the account page lists, in two groups, and where each row leads. */
export function useAccount() {
  const page = usePage<'Account'>()
  const { userDetails, queryUserInfo } = useUserDetails()
  const binding = useThirdPartyBinding(userDetails, queryUserInfo)
  /** What would overwrite the user's record needs it: where it could not be read, a tap reads it first. */
  const onceRead = (change: () => unknown) => async () => {
    // `useUserDetails` starts with name, phone and e-mail at most, so a missing id means that no
    // read has succeeded yet.
    if (!userDetails.value.id) await queryUserInfo()
    // Asked again, because the read may have failed: then the tap ends without a change.
    if (userDetails.value.id) change()
  }
  // The superior's name is taken when the tap runs, after `onceRead`, so the form gets what was
  // just read and not what stood there when the row was made.
  const changeSuperior = onceRead(() => {
    const { parentOrganizationName: superior } = userDetails.value
    return page.open(ofSite('ModifySuperior'), {
      superior: superior ?? '',
    })
  })

  const groups = computed<AccountRow[][]>(() => {
    const international = isInternationalSite()
    const user = userDetails.value
    const ofFirm = isFirm(user.roleKey)
    // Goes to the page that cancels the account: the e-mail address on the international site, the
    // phone number on the other, and an empty string where the record has neither.
    const account = (international ? user.email : user.phone) ?? ''

    // Only prepares the tap: the page opens when the returned function is called, not while the
    // rows are computed.
    const open = (name: RouteName, params?: Record<string, string>) => () => page.open(name, params)
    /** A row that everybody sees, and that leads on who may change it. */
    const changing = (permission: string, name: RouteName) =>
      hasButtonPermission(permission) ? open(name) : undefined
    // An empty identity counts as not linked. `change` in the binding judges the same way, so the
    // text and the tap agree.
    const bound = (identity?: string | null) =>
      t(identity ? 'solvane.app.my.setup.unbinding' : 'solvane.app.my.setup.binding')
    // Spread into a group, this adds one row or none and leaves no gap.
    const when = (shown: boolean, row: AccountRow) => (shown ? [row] : [])

    return [
      [
        { label: 'solvane.app.my.setup.ownerUserName', value: user.userName },
        {
          label: ofFirm ? 'solvane.app.my.setup.firmName' : 'solvane.app.my.setup.fullName',
          value: orDashes(ofFirm ? user.orgName : user.nickname),
          tap: changing('AccountModifyName', ofSite('ModifyName')),
        },
        ...when(!international, {
          label: 'solvane.app.my.setup.phoneNumbe',
          value: orDashes(user.phone),
          tap: changing('AccountModifyPhone', 'ModifyPhone'),
        }),
        {
          label: 'solvane.app.my.setup.emailAddress',
          value: orDashes(user.email),
          tap: changing('AccountModifyEmail', ofSite('ModifyEmail')),
        },
        ...when(!international && hasButtonPermission('AccountWechatBinding') && hasWeChat(), {
          label: 'solvane.app.my.setup.wechatBinding',
          value: bound(user.openId),
          tap: onceRead(() => binding.change('weixin')),
        }),
        ...when(hasButtonPermission('AccountAppleBinding') && isIOS(), {
          label: 'solvane.app.my.setup.appleBinding',
          value: bound(user.appleOpenId),
          tap: onceRead(() => binding.change('apple')),
        }),
        ...when(!international && hasButtonPermission('AccountModifyPassword'), {
          label: 'solvane.app.my.setup.changePassword',
          tap: open('ModifyPassword', { code: 'AccountModifyPassword' }),
        }),
      ],
      [
        ...when(
          hasButtonPermission('AccountModifySuperior') && (international || user.roleKey !== UserRole.TENANT),
          {
            label: 'solvane.app.my.setup.superiorDistributor',
            value: orDashes(user.parentOrganizationName),
            tap: changeSuperior,
          },
        ),
        { label: 'solvane.app.my.setup.userType', value: orDashes(user.roleName) },
        ...when(hasButtonPermission('AccountLogoff'), {
          label: 'solvane.app.my.setup.cancelAccount',
          tap: open(ofSite('Authentication'), { account }),
        }),
      ],
    ]
  })

  return { userDetails, queryUserInfo, onceRead, groups, binding }
}

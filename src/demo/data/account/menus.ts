/** Permission, name, page and the entries below it. */
export type MenuRow = [permission: string, name: string, url: string, children?: MenuRow[]]

/**
 * Start of the page paths that lie in the international part; the other rows spell theirs out from
 * "pages/". The two parts can hold pages of the same name: MyModifyPassword opens
 * modify-password/modifyPassword under this path, AccountModifyPassword the one under "pages/my",
 * so the prefix can't be added or dropped at will. A path doesn't identify an entry either.
 * AccountLogoff and AccountAppleBinding share one, and a directory bears the same path as its
 * first page, as do actions like AlarmSearch that happen on the page itself. What tells the
 * entries apart is the permission in the first column.
 */
const intl = 'pages/international'

/** Directories, one a tab of the China site; then pages, then what can be done there. */
export const menus: MenuRow[] = [
  [
    'OverviewDirectory',
    'Overview',
    'pages/overview/overview',
    [['OverviewRes', 'Overview', 'pages/overview/overview']],
  ],
  ['StationDirectory', 'Plant', 'pages/station/station', [['StationRes', 'Plant', 'pages/station/station']]],
  [
    'AlarmDirectory',
    'Alarm',
    'pages/alarm/alarm',
    [
      [
        'AlarmRes',
        'Alarm',
        'pages/alarm/alarm',
        [
          ['AlarmSearch', 'Search', 'pages/alarm/alarm'],
          [
            'AlarmScreen',
            'Filter',
            'pages/alarm/alarm',
            [['AlarmSubmitFilter', 'Submit filter', 'pages/alarm/alarm']],
          ],
          ['AlarmMenu', 'Notification menu', 'pages/alarm/alarm'],
          [
            'CreateWorkOrder',
            'Initiate Work Order',
            `${intl}/service/work-order/create-work-order/createWorkOrder`,
          ],
        ],
      ],
    ],
  ],
  [
    'ServiceDirectory',
    'Service',
    'pages/service/service',
    [['ServiceRes', 'Service', 'pages/service/service']],
  ],
  [
    'MyDirectory',
    'Me',
    'pages/my/my',
    [
      [
        'MyRes',
        'Me',
        'pages/my/my',
        [
          ['MyUserManage', 'User Management', `${intl}/my/user-manage/userManage`],
          ['MyModifyPassword', 'Change Password', `${intl}/my/modify-password/modifyPassword`],
          ['MyMultiLanguage', 'Language', `${intl}/my/multilingual/multilingual`],
          ['MyProtocolInfo', 'Protocol Information', `${intl}/my/protocol/protocol`],
          ['MyAboutApp', 'About APP', `${intl}/my/about/about`],
          ['MyShareApp', 'Share APP', `${intl}/my/share/share`],
        ],
      ],
      [
        'AccountRes',
        'Profile',
        'pages/my/account/account',
        [
          ['AccountModifyAvatar', 'Click to change avatar', `${intl}/my/account/account`],
          ['AccountModifyName', 'Change the Name', `${intl}/my/account/modifyName`],
          ['AccountModifyPhone', 'Change Phone Number', 'pages/my/modify-phone/modifyPhone'],
          ['AccountModifyEmail', 'Change Email', `${intl}/my/account/modifyEmail`],
          ['AccountModifyPassword', 'Change Password', 'pages/my/modify-password/modifyPassword'],
          ['AccountModifySuperior', 'Modify parent organisation', 'pages/my/modify-superior/modifySuperior'],
          ['AccountLogoff', 'Cancellation', `${intl}/my/account/authentication`],
          ['AccountAppleBinding', 'Bind Apple', `${intl}/my/account/authentication`],
        ],
      ],
    ],
  ],
]
